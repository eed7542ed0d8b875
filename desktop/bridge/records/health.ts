/** What is wrong, as the person is told. */

/** What reading a damaged data file found and did; names and times, never content. */
export interface LoadProblem {
  file: string;
  copy: string;
  kind: 'restored' | 'lost' | 'unusable' | 'held' | 'write-failed'; // held: not even copied, so nothing is written over it
  from: string;
  backupTime: number;
}
export interface HealthIssue {
  id: string;
  area: 'data' | 'calendar' | 'ai' | 'radar';
  needsYou: boolean;
  fix: '' | 'open-data-folder' | 'reconnect' | 'wait';
  text: string;
  unsaved?: true; // what the person does now isn't kept
}
