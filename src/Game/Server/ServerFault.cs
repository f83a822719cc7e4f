namespace Duskroll.Server;

/// <summary>Why the local servers can't start: they run already, and games on this machine reach them at
/// <paramref name="RunningAt"/>; or an error. <paramref name="NextTry"/> is the time until the next attempt, in seconds; 0 when there is
/// none.</summary>
public sealed record ServerFault(string? RunningAt, string Reason, float NextTry);
