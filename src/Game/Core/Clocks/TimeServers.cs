namespace Duskroll.Core.Clocks;

/// <summary>Whom this run's network clocks ask. A run that knows nobody trusts the device's clock.</summary>
public sealed class TimeServers
{
    /// <summary>The public servers: those of the pool, for the world and for each part of it, and three of national institutes.</summary>
    public static readonly IReadOnlyList<string> PublicNtpHosts =
    [
        "pool.ntp.org", "europe.pool.ntp.org", "asia.pool.ntp.org", "oceania.pool.ntp.org", "north-america.pool.ntp.org",
        "south-america.pool.ntp.org", "africa.pool.ntp.org", "ptbtime1.ptb.de", "ptbtime2.ptb.de", "time.nist.gov",
    ];

    /// <summary>The game's own time server; its root answers the seconds since 1970.</summary>
    public string HttpAddress { get; set; } = "";

    public IReadOnlyList<string> NtpHosts { get; set; } = [];

    public int NtpPort { get; set; } = 123;

    public bool AreKnown => HttpAddress != "" || NtpHosts.Count > 0;
}
