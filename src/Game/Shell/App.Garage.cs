/*
 * Gives the host's tank advisor, or null if it has none.
 */
using Duskroll.Garage;

namespace Duskroll.Shell;

public sealed partial class App
{
    public static ITankAdvisor? TankAdvisor => Running<ITankAdvisor>();
}
