using Duskroll.LocalServer;

namespace Duskroll.Desktop;

/// <summary>What the game is started with.</summary>
internal sealed class Options
{
    public const string Usage = """
        --user FOLDER keeps a player's things in a folder of their own.
        --server HOST plays on the servers that run there instead of the game's own.
        --events FILE writes down what the game reports of its player.
        --try-purchases sells for real money, too, but takes none.
        --try-sign-in NAME is NAME at Google and elsewhere, and asks no real account.
        --try-promotions has players asked to rate the game, and recommends another one.
        --time-ahead 3d has the game and its own servers live in three days (d, h, m).
        """;

    /// <summary>Throws an <see cref="ArgumentException"/> that tells what can be asked for.</summary>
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
                    Server = arguments[++i];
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
                    throw new ArgumentException($"'{arguments[i]}' is unknown here, or lacks something.\n{Usage}");
            }
        }
    }

    /// <summary>The machine whose servers are used instead of the run's own.</summary>
    public string? Server { get; }

    /// <summary>How far the calendar is ahead, the game's and that of its own servers.</summary>
    public TimeSpan TimeAhead { get; }

    /// <summary>Where it is written what the services outside are told.</summary>
    public string? EventsFile { get; }

    /// <summary>What is sold for real money can be bought without any, on the run's own servers.</summary>
    public bool TriesPurchases { get; }

    /// <summary>Who the player is at the services outside, none of which is asked.</summary>
    public string? SignInName { get; }

    /// <summary>There are examples of what players are sent to, on the run's own servers.</summary>
    public bool TriesPromotions { get; }

    /// <summary>Where the player's things are kept instead of the usual place.</summary>
    public string? UserFolder { get; }
}
