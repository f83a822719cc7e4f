namespace Duskroll.Server;

/// <summary>Why the local servers can't start: another instance runs already (<paramref name="AreInUse"/>), or an error.
/// <paramref name="NextTry"/> is the time until the next attempt, in seconds; 0 when there is none.</summary>
public sealed record ServerFault(bool AreInUse, string Reason, float NextTry);
