using Duskroll.Players;

namespace Duskroll.Battle.Net;

public sealed partial class BattleStats
{
    /// <summary>Ammo that is counted only when the player has equipped it.</summary>
    private static readonly UniqueId[] _equippedOnly =
    [
        UniqueId.Parse("63f428fe-6c44-7d44-ea93-14494cdd5145"),
        UniqueId.Parse("6ad4c63e-c373-0f74-490b-2f7eacc36264"),
    ];

    public BattleStats()
    {
    }

    /// <summary>Starts with the ammo and the deck that the player brings.</summary>
    public BattleStats(Profile profile)
    {
        foreach (var (ammo, amount) in profile.Ammo)
            ConsumedAmmo[ammo.UniqueId] = new Ammo { Original = amount };
        foreach (var id in _equippedOnly)
        {
            if (profile.EquippedAmmoDatas?.Exists(a => a?.UniqueId == id) != true)
                ConsumedAmmo.Remove(id);
        }
        foreach (var card in profile.BattleDeck ?? [])
            OriginalCards.Add(card?.UniqueId ?? UniqueId.Empty);
    }
}
