using System.Reflection.Metadata;
using Duskroll.Gallery;

[assembly: MetadataUpdateHandler(typeof(HotReload))]

namespace Duskroll.Gallery;

/// <summary>Learns from `dotnet watch` that the code is another one now, so that the page can be made anew.</summary>
internal static class HotReload
{
    private static volatile bool _isChanged;

    /// <summary>Whether there was a change since it was asked last.</summary>
    public static bool TakeChange()
    {
        var changed = _isChanged;
        _isChanged = false;
        return changed;
    }

    /// <summary>Called by the runtime, on a thread of its own.</summary>
    internal static void UpdateApplication(Type[]? _) => _isChanged = true;
}
