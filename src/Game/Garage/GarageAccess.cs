/*
 * Lets code reach the host's tank advisor, if any, through App.
 */
namespace Duskroll.Garage;

public static class GarageAccess
{
    extension(App)
    {
        public static ITankAdvisor? TankAdvisor => Host.Current.Find<ITankAdvisor>();
    }
}
