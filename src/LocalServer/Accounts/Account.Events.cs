using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// The calendars of gifts.
public sealed partial class Account
{
    public CheckInWeek? CheckIn { get; set; }

    public ChristmasVisits? Christmas { get; set; }

    /// <summary>Seven days, and what he took on them.</summary>
    public sealed class CheckInWeek
    {
        public const int Days = 7;

        /// <summary>His own midnight.</summary>
        public DateTime Start { get; set; }

        public List<int> Collected { get; set; } = [];

        public List<int> ExtraCollected { get; set; } = [];

        /// <summary>How many missed days he has bought.</summary>
        public int Filled { get; set; }

        public bool HasCard { get; set; }

        public bool HasBigReward { get; set; }

        public bool HasExtraBigReward { get; set; }

        public int DayAt(DateTime time) => (int)Math.Floor((time - Start).TotalDays);
    }

    /// <summary>On which days of a Christmas he came.</summary>
    public sealed class ChristmasVisits
    {
        /// <summary>The event's beginning, as the configuration tells it.</summary>
        public string? Start { get; set; }

        /// <summary>Days by their number, and "big_" with a number for what many days brought.</summary>
        public List<string> Collected { get; set; } = [];

        /// <summary>Crates that are his, and wait to be opened.</summary>
        public XmasEventReward? Waiting { get; set; }
    }
}
