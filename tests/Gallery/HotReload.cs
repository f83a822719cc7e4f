using System.Reflection.Metadata;
using Duskroll.Gallery;

[assembly: MetadataUpdateHandler(typeof(HotReload))]

namespace Duskroll.Gallery;

/// <summary>Receives code changes from `dotnet watch`, after which the page is opened again.</summary>
internal static class HotReload
{
    private static volatile bool _isChanged;

    /// <summary>Returns whether the code has changed since the last call.</summary>
    public static bool TakeChange()
    {
        var changed = _isChanged;
        _isChanged = false;
        return changed;
    }

    /// <summary>Called by the runtime on a thread of its own.</summary>
    internal static void UpdateApplication(Type[]? _) => _isChanged = true;
}
