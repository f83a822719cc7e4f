using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// What events bring him.
public sealed partial class Account
{
    public CheckInWeek? CheckIn { get; set; }

    public ChristmasVisits? Christmas { get; set; }

    /// <summary>What he has reached in events, and not collected yet.</summary>
    public List<Promise> Promises { get; set; } = [];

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

        /// <summary>On how many of his own days he came, and when he did so last.</summary>
        public int Days { get; set; }

        public DateTime Last { get; set; }

        /// <summary>Days by their number, and "big_" with a number for what many days brought.</summary>
        public List<string> Collected { get; set; } = [];

        /// <summary>Crates that are his, and wait to be opened.</summary>
        public XmasEventReward? Waiting { get; set; }
    }

    /// <summary>One gift, by the plan under which he has reached it: when the event is over, the configuration tells of the next
    /// one.</summary>
    public sealed class Promise
    {
        /// <summary>The title of the letter that brings it.</summary>
        public string Event { get; set; } = "";

        public string Key { get; set; } = "";

        public DateTime End { get; set; }

        public Email.Annex Gift { get; set; } = new();
    }
}
