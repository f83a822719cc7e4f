/*
 * Provides the game data that a profile asks for, kept so small that a test knows everything in
 * it. The lists belong to the instance, so what one test adds to its own doesn't reach another.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Tests.Battle;

/// <summary>Game data with one rank, one level, one league and one flag; tests add what they need.</summary>
public sealed class NoData : Profile.IData
{
    /// <summary>
    /// The list is made once per instance. With "=&gt;" in place of "=" each read would give a new
    /// one, and added entries would be lost.
    /// </summary>
    public UniquelyIdentifiedList<TankData> Duroz { get; } = [];

    public UniquelyIdentifiedList<TankDecalData> TankDecals { get; } = [];

    public UniquelyIdentifiedList<TankPatternData> TankPatterns { get; } = [];

    public UniquelyIdentifiedList<FlagData> Flags { get; } = [new FlagData()];

    public UniquelyIdentifiedList<PowerUpCardData> PowerUpCards { get; } = [];

    public UniquelyIdentifiedList<SkillData> Skills { get; } = [];

    public UniquelyIdentifiedList<AmmoData> Ammo { get; } = [];

    public UniquelyIdentifiedList<TokenData> TankTokenDatas { get; } = [];

    public RankDataCollection Ranks { get; } = new([new RankData()]);

    public PlayerLevelDataCollection PlayerLevels { get; } = new([new PlayerLevelData()]);

    public LeagueDataCollection Leagues { get; } = new([new LeagueData()]);

    public UniquelyIdentifiedList<PackItemData> Packs { get; } = [];
}
