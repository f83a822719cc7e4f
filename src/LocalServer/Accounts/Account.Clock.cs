using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

public sealed partial class Account
{
    /// <summary>The machine clock's last jump.</summary>
    public ClockJump? Jump { get; set; }

    /// <summary>From when to when the clock jumped, and what the player had before, as far as time can end it.</summary>
    public sealed class ClockJump
    {
        public DateTime From, To;

        /// <summary>By how much it has gone back since then, as if it had been ahead.</summary>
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
