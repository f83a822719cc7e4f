using System.Collections;
using Duskroll.Core.Assets;

namespace Duskroll.Core;

public sealed partial class App
{
    /// <summary>Sets the address of the time server and synchronizes the trusted clock with it.</summary>
    public static void UseTimeServer(string address)
    {
        Host.Current.Get<TimeServers>().HttpAddress = address;
        AppDateTime.Synchronize();
    }

    /// <summary>Sets the base address of asset bundles, and loads a catalogue from there.</summary>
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
            Log.Warning($"Loading the catalogue of assets failed: {load.Exception!.Message}");
    }
}
