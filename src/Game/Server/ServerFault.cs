namespace Duskroll.Server;

/// <summary>Why the run's own servers can't start: others run already, or something is wrong. Then they try again after so many
/// seconds, or not at all.</summary>
public sealed record ServerFault(bool AreInUse, string Reason, float NextTry);
