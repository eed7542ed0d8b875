# Tells every two seconds which marked site is in front, if any, and how long the person has been idle.
# A window's title is read only in a browser, compared with the marked sites and dropped: it is never printed or kept.
# Plain ASCII, as Windows PowerShell takes anything else for another alphabet.
#
#   -ParentPid ID          ends when that process is gone
#   -Sites youtube,x       the only sites that it looks for; "none" marks nothing
#   -ClassifyTest          reads {"process":"chrome","title":"..."} line by line and prints the site that it recognises
param([int]$ParentPid = 0, [string]$Sites = '', [switch]$ClassifyTest)
$ErrorActionPreference = 'Stop'

$code = [IO.File]::ReadAllText((Join-Path $PSScriptRoot 'focus-sentinel.cs'))
Add-Type -IgnoreWarnings -TypeDefinition $code

if ($ClassifyTest) {
  # PowerShell has read the standard input by now, with the console's alphabet
  foreach ($line in $input) {
    if ($line.Trim() -eq '') { continue }
    $seen = ConvertFrom-Json ([Text.Encoding]::UTF8.GetString([Console]::InputEncoding.GetBytes($line)))
    [Console]::WriteLine('{"site":"' + [FocusSentinel]::SiteOf($seen.process, $seen.title, $Sites) + '"}')
  }
  exit 0
}
if ($ParentPid -le 0) { exit 2 }
[FocusSentinel]::Watch($ParentPid, $Sites)
