namespace Duskroll.Players.Records;

/// <summary>Contents of an opened crate.</summary>
public sealed class ChestRewards
{
    public Dictionary<UniqueId, CardAmount>? cards;
    public int softCurrency, hardCurrency, energy, unlimitedEnergyTime;
    public SpecialPrizes? specialPrizes;
    public string? error;
    public UniqueId chestId;

    /// <summary>Identifies the opened crate, to mark it as seen.</summary>
    public UniqueId id;

    /// <summary>Price of opening the crate early. With a slow connection it can be less than the price shown.</summary>
    public int? paid;

    public sealed class SpecialPrizes
    {
        public List<UniqueId>? patternDecal, unlimitedEnergy;
        public List<Ammo>? ammo;
        public List<Token>? tokens;

        public sealed class Ammo
        {
            public UniqueId id;
            public int amount;

            /// <summary>True when the player's inventory had no room for the whole amount. Set by the game, not sent.</summary>
            public bool IsTooMuch { get; set; }
        }

        public sealed class Token
        {
            public UniqueId id;
            public int amount;

            /// <inheritdoc cref="Ammo.IsTooMuch"/>
            public bool IsTooMuch { get; set; }
        }
    }
}
