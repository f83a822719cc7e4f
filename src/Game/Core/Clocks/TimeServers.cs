namespace Duskroll.Core.Clocks;

/// <summary>The time servers of this run. Without any, the device's clock is trusted.</summary>
public sealed class TimeServers
{
    /// <summary>Public NTP servers: the pool's, worldwide and by continent, and three of national institutes.</summary>
    public static readonly IReadOnlyList<string> PublicNtpHosts =
    [
        "pool.ntp.org", "europe.pool.ntp.org", "asia.pool.ntp.org", "oceania.pool.ntp.org", "north-america.pool.ntp.org",
        "south-america.pool.ntp.org", "africa.pool.ntp.org", "ptbtime1.ptb.de", "ptbtime2.ptb.de", "time.nist.gov",
    ];

    /// <summary>Address of the game's own time server, which returns the seconds since 1970.</summary>
    public string HttpAddress { get; set; } = "";

    public IReadOnlyList<string> NtpHosts { get; set; } = [];

    public int NtpPort { get; set; } = 123;

    public bool AreKnown => HttpAddress != "" || NtpHosts.Count > 0;
}
