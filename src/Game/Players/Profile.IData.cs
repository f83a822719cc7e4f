using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Players;

public partial class Profile
{
    /// <summary>The catalogues in which a profile finds what it refers to.</summary>
    public interface IData
    {
        UniquelyIdentifiedList<TankData> Duroz { get; }

        UniquelyIdentifiedList<TankDecalData> TankDecals { get; }

        UniquelyIdentifiedList<TankPatternData> TankPatterns { get; }

        UniquelyIdentifiedList<FlagData> Flags { get; }

        UniquelyIdentifiedList<PowerUpCardData> PowerUpCards { get; }

        UniquelyIdentifiedList<SkillData> Skills { get; }

        UniquelyIdentifiedList<AmmoData> Ammo { get; }

        UniquelyIdentifiedList<TokenData> TankTokenDatas { get; }

        /// <summary>The lowest rank first.</summary>
        RankDataCollection Ranks { get; }

        /// <summary>The first level first.</summary>
        PlayerLevelDataCollection PlayerLevels { get; }

        /// <summary>The first league first.</summary>
        LeagueDataCollection Leagues { get; }

        UniquelyIdentifiedList<PackItemData> Packs { get; }
    }
}
