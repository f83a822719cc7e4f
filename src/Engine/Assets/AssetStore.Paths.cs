namespace Duskroll.Engine.Assets;

// Access by content path without extension: pictures/maps/quarry is the picture maps/quarry.
public sealed partial class AssetStore
{
    /// <summary>Folder or web address of the bundles that are shipped with the program.</summary>
    public string ShippedAssets { get; set; } = AppContext.BaseDirectory;

    /// <summary>Looks up templates, which are registered by code.</summary>
    public Func<string, Template?> Templates { get; set; } = _ => null;

    /// <summary>The asset at a path, or null when there is none of this type.</summary>
    public object? FindAt(string path, Type type) =>
        IsWanted(typeof(Template), type) && Templates(path) is { } template ? template
            : Resolve(path, type) is var (kind, name) ? Find(kind, name)
            : null;

    [Unused]
    public AssetLoad LoadAt(string path, Type type) =>
        Resolve(path, type) is var (kind, name) ? new(this, kind, name) : FindAt(path, type) is { } found ? new(found) : new();

    /// <summary>Like <see cref="FindAt"/>, but only in one open bundle, including the templates that it unlocks.</summary>
    public object? FindIn(Bundle bundle, string path, Type type) => IsIn(bundle, path, type) ? FindAt(path, type) : null;

    [Unused]
    public AssetLoad LoadFrom(Bundle bundle, string path, Type type) => IsIn(bundle, path, type) ? LoadAt(path, type) : new();

    [Unused]
    public AssetLoad LoadAllFrom(Bundle bundle, Type type) =>
        new(
            [.. bundle.Manifest.templates.Concat(bundle.Files.Select(WithoutEnding)).Select(path => FindIn(bundle, path, type))
                .OfType<object>()]);

    private static string WithoutEnding(string file) => file[..^Path.GetExtension(file).Length];

    private static bool IsWanted(Type kind, Type wanted) => kind.IsAssignableTo(wanted);

    private bool IsIn(Bundle bundle, string path, Type type)
    {
        if (!_open.Exists(o => o.Source == bundle))
            Open(bundle);
        return (IsWanted(typeof(Template), type) && bundle.Manifest.templates.Contains(path))
            || (Resolve(path, type) is var (kind, name)
                && _kinds[kind].Endings.Any(ending => bundle.Has(_kinds[kind].Folder + name + ending)));
    }

    private (Type Kind, string Name)? Resolve(string path, Type type)
    {
        foreach (var (made, kind) in _kinds)
        {
            if (IsWanted(made, type) && path.StartsWith(kind.Folder, StringComparison.Ordinal)
                && Locate(kind, path[kind.Folder.Length..]) != null)
                return (made, path[kind.Folder.Length..]);
        }
        return null;
    }
}
