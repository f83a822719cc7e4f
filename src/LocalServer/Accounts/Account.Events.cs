using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// The calendars of gifts.
public sealed partial class Account
{
    public CheckInWeek? CheckIn { get; set; }

    public ChristmasVisits? Christmas { get; set; }

    /// Seven days, and what he took on them.
    public sealed class CheckInWeek
    {
        public const int Days = 7;

        /// His own midnight.
        public DateTime Start { get; set; }

        public List<int> Collected { get; set; } = [];

        public List<int> ExtraCollected { get; set; } = [];

        /// How many missed days he has bought.
        public int Filled { get; set; }

        public bool HasCard { get; set; }

        public bool HasBigReward { get; set; }

        public bool HasExtraBigReward { get; set; }

        public int DayAt(DateTime time) => (int)Math.Floor((time - Start).TotalDays);
    }

    /// On which days of a Christmas he came.
    public sealed class ChristmasVisits
    {
        /// The event's beginning, as the configuration tells it.
        public string? Start { get; set; }

        /// Days by their number, and "big_" with a number for what many days brought.
        public List<string> Collected { get; set; } = [];

        /// Crates that are his, and wait to be opened.
        public XmasEventReward? Waiting { get; set; }
    }
}
