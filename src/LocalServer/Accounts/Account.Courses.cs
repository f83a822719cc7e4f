using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

public sealed partial class Account
{
    /// <summary>The last ones, the newest at the end.</summary>
    public List<Course> Courses { get; set; } = [];

    /// <summary>What belongs to a week or a season, as it stood when the calendar jumped. What the jump didn't end isn't kept.</summary>
    public sealed class Course
    {
        public DateTime Left { get; set; }

        public TimeSpan Jump { get; set; }

        /// <summary>It went back as far as it had gone on before.</summary>
        public bool SeemedAhead { get; set; }

        public UniqueId League { get; set; }

        public string? SubLeague { get; set; }

        public int Score { get; set; }

        public DateTime? LeagueEnd { get; set; }

        public CheckInWeek? CheckIn { get; set; }

        public TokenSeason? Coins { get; set; }

        public int CoinsHeld { get; set; }

        public PiggyBank? Bank { get; set; }

        public BattlePack? Pack { get; set; }

        public List<MilitaryMerit> Orders { get; set; } = [];

        /// <summary>When he last came, also as a VIP, and when he got his missions.</summary>
        public DateTime? Login { get; set; }

        public DateTime? VipLogin { get; set; }

        public DateTime? Missions { get; set; }

        /// <summary>Until when he has had his free draw, and until when his draws are counted.</summary>
        public DateTime? FreeDraw { get; set; }

        public DateTime? Draws { get; set; }
    }
}
