using Duskroll.LocalServer;

namespace Duskroll.Desktop;

/// <summary>The command-line options.</summary>
internal sealed class Options
{
    public const string Usage = """
        Duskroll
          --user FOLDER         keep the player's data there, for a second player on this machine
          --server HOST         play on these servers instead of the game's own
          --time-ahead 3d       set the date of the game and its own servers ahead (d, h, m)
          --events FILE         write all analytics events to a file
          --try-purchases       simulate purchases with real money
          --try-sign-in NAME    simulate sign-ins at Google and other services, under this name
          --try-promotions      the game's own servers ask for a rating in a store, and recommend another game
        """;

    /// <summary>Throws an <see cref="ArgumentException"/> with the usage when an option is unknown or incomplete.</summary>
    public Options(string[] arguments)
    {
        for (var i = 0; i < arguments.Length; i++)
        {
            switch (arguments[i])
            {
                case "--user" when i + 1 < arguments.Length:
                    UserFolder = arguments[++i];
                    break;
                case "--server" when i + 1 < arguments.Length:
                    Server = CheckServer(arguments[++i]);
                    break;
                case "--time-ahead" when i + 1 < arguments.Length:
                    TimeAhead = LocalServer.TimeAhead.Parse(arguments[++i]);
                    break;
                case "--events" when i + 1 < arguments.Length:
                    EventsFile = arguments[++i];
                    break;
                case "--try-sign-in" when i + 1 < arguments.Length:
                    SignInName = arguments[++i];
                    break;
                case "--try-purchases":
                    TriesPurchases = true;
                    break;
                case "--try-promotions":
                    TriesPromotions = true;
                    break;
                default:
                    throw new ArgumentException($"Unknown or incomplete option: {arguments[i]}\n{Usage}");
            }
        }
    }

    /// <summary>Host name of remote servers; null to run local ones.</summary>
    public string? Server { get; }

    /// <summary>Offset of the calendar for the game and its local servers.</summary>
    public TimeSpan TimeAhead { get; }

    /// <summary>File that records all analytics events.</summary>
    public string? EventsFile { get; }

    /// <summary>Simulates purchases with real money on local servers.</summary>
    public bool TriesPurchases { get; }

    /// <summary>The player's name at simulated sign-in providers.</summary>
    public string? SignInName { get; }

    /// <summary>Adds sample promotions to local servers.</summary>
    public bool TriesPromotions { get; }

    /// <summary>Folder for the player's data; null for the default one.</summary>
    public string? UserFolder { get; }

    /// <summary>Rejects an address with a port or scheme, with which the game would only wait for an answer, and IPv6 addresses, at which
    /// the servers don't listen.</summary>
    private static string CheckServer(string host) => Uri.CheckHostName(host) switch
    {
        UriHostNameType.Dns or UriHostNameType.IPv4 => host,
        UriHostNameType.IPv6 => throw new ArgumentException(
            $"'{host}' is an IPv6 address, and the servers use IPv4: ask for an address such as 203.0.113.7."),
        _ => throw new ArgumentException($"'{host}' is no server: write its name or address alone, such as 192.168.1.20."),
    };
}
