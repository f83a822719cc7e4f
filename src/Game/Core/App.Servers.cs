using System.Collections;
using Duskroll.Core.Assets;

namespace Duskroll.Core;

public sealed partial class App
{
    /// <summary>Has the trusted clock ask the server at this address from now on.</summary>
    public static void UseTimeServer(string address)
    {
        Host.Current.Get<TimeServers>().HttpAddress = address;
        AppDateTime.Ask();
    }

    /// <summary>Has the bundles of a catalogue, and the catalogue itself, come from below this address.</summary>
    public static void UseAssetServer(string address, AssetsDataId catalogue)
    {
        AssetManager.RepositoryProvider = () => $"{address}{BuildInfo.AppVersion}/android/";
        Instance.StartRoutine(LoadCatalogue(catalogue));
    }

    private static IEnumerator LoadCatalogue(AssetsDataId catalogue)
    {
        using var load = AssetManager.LoadAssetsDataTask(catalogue);
        yield return load;
        if (load.IsFaulted)
            Log.Warning($"The game goes on with what is installed: {load.Exception!.Message}");
    }
}
