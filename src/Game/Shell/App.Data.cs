/*
 * Passes static reads on to the catalogues of GameData.Current. Nothing is kept here, so each read
 * follows the data that is current at that moment, and a list that a caller holds on to may be out
 * of date once Current is replaced.
 */
using Duskroll.Battle.Entry;
using Duskroll.Data;
using Duskroll.Events;

namespace Duskroll.Shell;

public sealed partial class App
{
    public static UniquelyIdentifiedList<MedalData> Medals => GameData.Current.Medals;

    public static UniquelyIdentifiedList<FlagData> Flags => GameData.Current.Flags;

    public static UniquelyIdentifiedList<TokenData> TankTokenDatas => GameData.Current.Tokens;

    public static UniquelyIdentifiedList<UnlimitedEnergyData> UnlimitedEnergyPacks => GameData.Current.UnlimitedEnergyPacks;

    public static UniquelyIdentifiedList<TournamentData> Tournaments => GameData.Current.Tournaments;

    public static RankDataCollection Ranks => GameData.Current.Ranks;

    public static PlayerLevelDataCollection PlayerLevels => GameData.Current.PlayerLevels;

    public static LeagueDataCollection Leagues => GameData.Current.Leagues;

    public static VipLevelDataCollection GetVipLevels => GameData.Current.VipLevels;
}
