using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;

namespace Duskroll.Battle.Net;

// Shortcuts to the content that battles use.
public sealed partial class TankNetworkManager
{
    public UniquelyIdentifiedList<TankData> Duroz => Content.Tanks;

    public UniquelyIdentifiedList<TankDecalData> TankDecals => Content.Decals;

    public UniquelyIdentifiedList<TankPatternData> TankPatterns => Content.Patterns;

    /// <summary>Effects of pickups.</summary>
    public UniquelyIdentifiedList<PowerUpData> PowerUps => Content.PowerUps;

    public UniquelyIdentifiedList<PowerUpCardData> PowerUpCards => Content.Cards;

    public UniquelyIdentifiedList<SkillData> Skills => Content.Skills;

    public UniquelyIdentifiedList<AmmoData> Ammo => Content.Ammo;

    public UniquelyIdentifiedList<PlayData> PlayDatas => Content.Plays;

    [Unused]
    public UniquelyIdentifiedList<MapSceneData> Maps => Content.Maps;

    public UniquelyIdentifiedList<ModeData> Modes => Content.Modes;

    public AmmoData StandardAmmo => Content.StandardAmmo ?? throw new InvalidOperationException("The content has no standard ammo");

    /// <summary>Everything that ranks unlock. Limited offers have no rank, and locked paint is only given as a prize.</summary>
    public IEnumerable<RankData.IUnlockable> AllRankUnlockablesData =>
    [
        .. Duroz,
        .. TankDecals.Where(static decal => decal is { IsLimitedTimeOffer: false, IsLock: false }),
        .. TankPatterns.Where(static pattern => pattern is { IsLimitedTimeOffer: false, IsLock: false }),
        .. PowerUpCards,
    ];

    /// <summary>Everything that player levels unlock.</summary>
    public IEnumerable<PlayerLevelData.IUnlockable> AllLevelUnlockablesData => Modes;

    private GameData Content => Host.Get<GameData>();
}
