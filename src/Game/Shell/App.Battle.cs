using Duskroll.Battle.Net;

namespace Duskroll.Shell;

public sealed partial class App
{
    private TankNetworkManager? _networkManager;

    /// The one manager of this run's battles.
    public static TankNetworkManager NetworkManager =>
        Instance._networkManager ??= Host.Current.Scenes.Lasting.Add(new TankNetworkManager());
}
