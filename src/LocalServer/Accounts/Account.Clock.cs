using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

public sealed partial class Account
{
    /// <summary>Last jump of the machine's clock, to correct its effects if the clock was wrong.</summary>
    public ClockJump? Jump { get; set; }

    /// <summary>A jump of the clock, and the player's state before it, as far as time could end it.</summary>
    public sealed class ClockJump
    {
        public DateTime From, To;

        /// <summary>How much of the jump was taken back since then, as if the clock had been ahead.</summary>
        public TimeSpan Undone;

        public DateTime? VipEnd, FreeFuelEnd, LeagueEnd;
        public List<UserProfile.Decal> Decals = [];
        public List<UserProfile.Pattern> Patterns = [];
        public List<UserProfile.InventoryItem> Items = [];
        public UniqueId Decal, Pattern, League;
        public string? LeagueScore;
        public CheckInWeek? CheckIn;
        public TokenSeason? Coins;
        public int CoinsHeld;
        public PiggyBank? Bank;
        public BattlePack? Pack;
        public List<MilitaryMerit> Orders = [];
    }
}
