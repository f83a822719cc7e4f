/*
 * Lets callers read some lists of game data as static properties of App. Nothing is stored here:
 * each read goes to GameData.Current, so the current host must already have its data.
 */
namespace Duskroll.Data;

public static class DataAccess
{
    extension(App)
    {
        public static UniquelyIdentifiedList<MedalData> Medals => GameData.Current.Medals;

        public static UniquelyIdentifiedList<FlagData> Flags => GameData.Current.Flags;

        public static UniquelyIdentifiedList<TokenData> TankTokenDatas => GameData.Current.Tokens;

        public static UniquelyIdentifiedList<UnlimitedEnergyData> UnlimitedEnergyPacks => GameData.Current.UnlimitedEnergyPacks;

        public static UniquelyIdentifiedList<TournamentData> Tournaments => GameData.Current.Tournaments;
    }
}
