/** Everything that the program may count. Any other name is dropped: nothing that a person wrote can become one. */
export const names = (list: string) => list.trim().split(/\s+/);

/** Grows by each event. */
export const COUNTED = names(`
  radar_observed radar_candidates radar_created triage_kept triage_parked triage_dropped triage_done split_used see_all_used
  tasks_completed radar_kept radar_retried_ok radar_expired radar_errors ai_errors radar_helper_restarts data_problems inbox_added
  inbox_today inbox_parked inbox_dropped inbox_done inbox_expired today_capped priority_used voice_used voice_errors
  voice_model_ready focus_warned focus_work focus_break focus_return focus_ignored app_started pet_visible_min panel_opened
  pet_hidden ring_used dump_used dump_degraded capture_hotkey_used update_available update_downloaded update_errors
  update_idle_install update_boot_install renderer_crashed renderer_errors radar_from_whatsapp radar_from_email radar_from_chat

  done_box done_row done_menu done_focus day_complete tab_hoje tab_despejar tab_revisar tab_ajustes palette_used sprint_started
  sprint_finished tour_done tour_skipped ring_hide ring_dump ring_mic ring_focus ring_today ring_join ring_gear radar_from_discord
  radar_ok_whatsapp radar_no_whatsapp radar_ok_email radar_no_email radar_ok_chat radar_no_chat radar_ok_discord radar_no_discord
  radar_judged radar_judge_promise radar_judge_right radar_judge_vague radar_judge_due radar_judge_score

  app_open_min feedback_sent voice_seconds sec_appearance sec_calendar sec_feedback sec_help sec_phone sec_privacy sec_release
  look_pevanto_3d look_pevanto_pixel look_luna_3d look_luna_pixel radar_from_telegram radar_from_sms radar_from_social
  radar_ok_telegram radar_no_telegram radar_ok_sms radar_no_sms radar_ok_social radar_no_social radar_notice_ok radar_notice_off
  bubble_tapped bubble_moved bubble_hidden a11y_connected widget_added widget_removed widget_tapped widget_asked model_crashed
  radar_reader_crashed a11y_consent_yes a11y_consent_no radar_unconfirmed voice_crashed

  radar_local_en radar_contexto radar_vocativo radar_edited dump_local dump_local_en radar_varias

  radar_from_any radar_ok_any radar_no_any
`);
/** The highest value of the day. */
export const HIGHEST = 'calendar_failing_max';
/**
 * The list that the signals endpoint spreads into its COUNTERS, so a name added to COUNTED is
 * accepted there with no further change, and one missing from both lists is dropped without an
 * error. Sums and the day's maximum are joined because the check treats them alike:
 * calendar_failing_max with 3 is kept as 3, and with 100001 it is dropped, as a sum would be. The
 * difference between adding up and keeping the highest is not visible in this list; it lies only
 * in COUNTED and HIGHEST. A name listed twice would be checked twice with the same result.
 */
export const COUNTED_NAMES = [...COUNTED, HIGHEST];
