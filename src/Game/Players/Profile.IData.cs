using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Players;

public partial class Profile
{
    /// The catalogues in which a profile finds what it refers to.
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

        /// The lowest rank first.
        RankDataCollection Ranks { get; }

        /// The first level first.
        PlayerLevelDataCollection PlayerLevels { get; }

        /// The first league first.
        LeagueDataCollection Leagues { get; }

        UniquelyIdentifiedList<PackItemData> Packs { get; }
    }
}
