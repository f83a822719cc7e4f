using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// Progress in events.
public sealed partial class Account
{
    public CheckInWeek? CheckIn { get; set; }

    public ChristmasVisits? Christmas { get; set; }

    /// <summary>Gifts that were earned in events and not collected yet.</summary>
    public List<Promise> Promises { get; set; } = [];

    /// <summary>A check-in week of seven days, and which of them were collected.</summary>
    public sealed class CheckInWeek
    {
        public const int Days = 7;

        /// <summary>Midnight in the player's time zone.</summary>
        public DateTime Start { get; set; }

        public List<int> Collected { get; set; } = [];

        public List<int> ExtraCollected { get; set; } = [];

        /// <summary>Number of missed days that were bought.</summary>
        public int Filled { get; set; }

        public bool HasCard { get; set; }

        public bool HasBigReward { get; set; }

        public bool HasExtraBigReward { get; set; }

        public int DayAt(DateTime time) => (int)Math.Floor((time - Start).TotalDays);
    }

    /// <summary>Visits during one Christmas event.</summary>
    public sealed class ChristmasVisits
    {
        /// <summary>Start of the event, as the configuration writes it.</summary>
        public string? Start { get; set; }

        /// <summary>Number of days with a visit, in the player's time zone, and the latest of them.</summary>
        public int Days { get; set; }

        public DateTime Last { get; set; }

        /// <summary>Day numbers, and "big_" with a number for the rewards of many days.</summary>
        public List<string> Collected { get; set; } = [];

        /// <summary>Reward crates that wait to be opened.</summary>
        public XmasEventReward? Waiting { get; set; }
    }

    /// <summary>An earned gift. It is a copy, because the configuration describes the next event when this one is over.</summary>
    public sealed class Promise
    {
        /// <summary>Id of the text that names the event; also the title of the letter that brings the gift.</summary>
        public string Event { get; set; } = "";

        public string Key { get; set; } = "";

        public DateTime End { get; set; }

        public Email.Annex Gift { get; set; } = new();
    }
}
