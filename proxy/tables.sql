-- What the web service writes to. With row level security and no rule, only its own key can read or write here.

create table signals ( -- one day of a program's anonymous counts, or one visit to the site
  id bigint generated always as identity primary key,
  anon_id text, -- the "data code" that the program shows its person; none for the site
  app_version text,
  platform text,
  day text,
  counters jsonb not null
);
create index on signals (anon_id text_pattern_ops);
alter table signals enable row level security;

create table telemetry ( -- a dump with its plan, of who chose to help improve the reading
  id bigint generated always as identity primary key,
  anon_id text,
  app_version text,
  input jsonb not null,
  plan jsonb not null
);
create index on telemetry (anon_id text_pattern_ops);
alter table telemetry enable row level security;
