using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Sound;

namespace Duskroll.Engine.Assets;

/// <summary>Loads and caches assets from the open folders and bundles. The same name returns the same object as long as its source is
/// open.</summary>
public sealed partial class AssetStore
{
    private readonly Dictionary<Type, Kind> _kinds = [];
    private readonly List<Opened> _open = [];
    private readonly Dictionary<(Type, string), Made> _made = [];
    private readonly HashSet<(Type, string)> _missed = [];

    public AssetStore()
    {
        Register(new AssetKind<string> { Folder = "texts/", Endings = [".txt"], Load = (_, file) => Encoding.UTF8.GetString(file) });
        Register(new AssetKind<Picture>
        {
            Folder = "pictures/",
            Endings = [".svg", ".png", ".jpg", ".webp"],
            Load = (name, file) => Picture.Load(file, name),
            StandIn = () => Picture.Missing,
            LoadsApart = true,
        });
        Register(new AssetKind<Texture>
        {
            Folder = "textures/",
            Endings = [".png", ".jpg", ".webp"],
            Load = (name, file) => PictureFile.Read(file, name),
            StandIn = () => Textures.Missing,
            LoadsApart = true,
        });
        Register(AudioClip.Kind);
        Register(Curve.Kind);
        Register(TankDesign.Kind);
    }

    /// <summary>Adds a source; the one opened last is searched first.</summary>
    public void Open(IAssetSource source)
    {
        _open.RemoveAll(o => o.Source == source || o.Source is Bundle { IsOpen: false });
        _open.Insert(0, new(source));
        _missed.Clear();
    }

    /// <summary>Removes a source. Assets loaded from it stay usable, but are loaded again on the next request.</summary>
    public void Close(IAssetSource source)
    {
        _open.RemoveAll(o => o.Source == source);
        foreach (var (asset, made) in _made)
        {
            if (made.Place.Source == source)
                _made.Remove(asset);
        }
    }

    /// <summary>Allows the garbage collector to free assets that are no longer referenced.</summary>
    public void ForgetUnused()
    {
        foreach (var made in _made.Values)
            made.Keeper = null;
    }

    public void Register<T>(AssetKind<T> kind) where T : class => _kinds[typeof(T)] = new FileKind<T>(kind);

    public bool Has<T>(string name) where T : class => _kinds.TryGetValue(typeof(T), out var kind) && Locate(kind, name) != null;

    /// <summary>The asset with this name, or null.</summary>
    public T? Find<T>(string name) where T : class => (T?)Find(typeof(T), name);

    /// <summary>The asset with this name. A missing one is logged once and replaced by a placeholder.</summary>
    public T Load<T>(string name) where T : class => Find<T>(name) ?? StandIn<T>(name);

    /// <summary>Loads an asset in the background if its type allows it.</summary>
    public AssetLoad<T> LoadLater<T>(string name) where T : class => new(this, name);

    /// <summary>Creates an asset from file content that didn't come from a source; null when the format is wrong.</summary>
    [Unused]
    public T? Read<T>(string name, byte[] file) where T : class => KindOf(typeof(T)).Make(name, file) as T;

    /// <summary>The text of a content file, from the source opened last; null when no source has it.</summary>
    public string? ReadText(string file) =>
        _open.Find(o => o.Source.Has(file))?.Source.Read(file) is { } content ? Encoding.UTF8.GetString(content) : null;

    internal object? Find(Type type, string name)
    {
        if (MadeBefore(type, name) is { } made)
            return made;
        var kind = KindOf(type);
        return Locate(kind, name) is var (opened, file) ? Keep(type, name, opened, Make(kind, name, opened, file)) : null;
    }

    internal T StandIn<T>(string name) where T : class
    {
        if (_missed.Add((typeof(T), name)))
            Log.Warning($"There is no {typeof(T).Name} '{name}'");
        return (T?)KindOf(typeof(T)).StandIn()
            ?? throw new FileNotFoundException($"There is no {typeof(T).Name} '{name}', and nothing to show in its place");
    }

    /// <summary>Returns the background work that loads an asset, or null when it is loaded already or its type must be loaded on the host's
    /// thread.</summary>
    internal Func<Action>? Prepare(Type type, string name)
    {
        var kind = KindOf(type);
        if (!kind.LoadsApart || MadeBefore(type, name) != null || Locate(kind, name) is not var (opened, file))
            return null;
        return () =>
        {
            var made = Make(kind, name, opened, file);
            return () =>
            {
                if (MadeBefore(type, name) == null)
                    Keep(type, name, opened, made);
            };
        };
    }

    /// <summary>Returns the asset, or the exception that prevented loading.</summary>
    private static object? Make(Kind kind, string name, Opened opened, string file)
    {
        try
        {
            return opened.Source.Read(file) is { } content ? kind.Make(name, content) : null;
        }
        catch (Exception e)
        {
            return e;
        }
    }

    private Kind KindOf(Type type) =>
        _kinds.TryGetValue(type, out var kind) ? kind : throw new InvalidOperationException($"{type.Name} is no known kind of asset");

    private object? MadeBefore(Type type, string name) =>
        _made.TryGetValue((type, name), out var made) && made.Reference.TryGetTarget(out var asset) ? made.Keeper = asset : null;

    private object? Keep(Type type, string name, Opened opened, object? made)
    {
        if (made is Exception error && _missed.Add((type, name)))
            Log.Error($"The {type.Name} '{name}' can't be read", error);
        if (made is null or Exception)
            return null;
        _made[(type, name)] = new(opened, made);
        return made;
    }

    private (Opened Opened, string File)? Locate(Kind kind, string name)
    {
        foreach (var opened in _open)
        {
            foreach (var ending in kind.Endings)
            {
                var file = kind.Folder + name + ending;
                if (opened.Source.Has(file))
                    return (opened, file);
            }
        }
        return null;
    }

    private sealed record Opened(IAssetSource Source);

    /// <summary>A cached asset. <c>Keeper</c> is null once the garbage collector may free it.</summary>
    private sealed class Made(Opened place, object asset)
    {
        public Opened Place => place;

        public WeakReference<object> Reference { get; } = new(asset);

        public object? Keeper { get; set; } = asset;
    }

    private abstract class Kind(string folder, string[] endings)
    {
        public string Folder => folder;

        public string[] Endings => endings;

        public virtual bool LoadsApart => false;

        public abstract object? Make(string name, byte[] file);

        public virtual object? StandIn() => null;
    }

    private sealed class FileKind<T>(AssetKind<T> kind) : Kind(kind.Folder, kind.Endings) where T : class
    {
        public override bool LoadsApart => kind.LoadsApart;

        public override object? Make(string name, byte[] file) => kind.Load(name, file);

        public override object? StandIn() => kind.StandIn?.Invoke();
    }
}
