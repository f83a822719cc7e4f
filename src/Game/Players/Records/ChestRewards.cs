namespace Duskroll.Players.Records;

/// <summary>What an opened chest held.</summary>
public sealed class ChestRewards
{
    public Dictionary<UniqueId, CardAmount>? cards;
    public int softCurrency, hardCurrency, energy, unlimitedEnergyTime;
    public SpecialPrizes? specialPrizes;
    public string? error;
    public UniqueId chestId;

    /// <summary>By which the game acknowledges that it has shown this crate.</summary>
    public UniqueId id;

    /// <summary>What it cost to open the chest before its time: on a slow line less than he saw.</summary>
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

            /// <summary>The player had no room for all of it. Only his game knows.</summary>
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
