/*
 * Supplies the catalogues against which Profile checks what it is given. The constructor takes the
 * first rank and the first league as starting values, so both collections need an entry before a
 * profile is created. The setters for flag, tank, decal and pattern ignore a value whose data the
 * matching list doesn't contain.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Players;

public partial class Profile
{
    /// <summary>Game data that a profile refers to.</summary>
    public interface IData
    {
        UniquelyIdentifiedList<TankData> Duroz { get; }

        UniquelyIdentifiedList<TankDecalData> TankDecals { get; }

        UniquelyIdentifiedList<TankPatternData> TankPatterns { get; }

        /// <summary>
        /// The first entry stands in when a profile's flag is set to null.
        /// </summary>
        UniquelyIdentifiedList<FlagData> Flags { get; }

        UniquelyIdentifiedList<PowerUpCardData> PowerUpCards { get; }

        UniquelyIdentifiedList<SkillData> Skills { get; }

        UniquelyIdentifiedList<AmmoData> Ammo { get; }

        UniquelyIdentifiedList<TokenData> TankTokenDatas { get; }

        /// <summary>Lowest rank first.</summary>
        RankDataCollection Ranks { get; }

        /// <summary>Lowest level first.</summary>
        PlayerLevelDataCollection PlayerLevels { get; }

        /// <summary>Lowest league first.</summary>
        LeagueDataCollection Leagues { get; }

        UniquelyIdentifiedList<PackItemData> Packs { get; }
    }
}
