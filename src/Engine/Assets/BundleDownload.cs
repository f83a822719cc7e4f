using Duskroll.Engine.Web;

namespace Duskroll.Engine.Assets;

/// <summary>Takes a bundle out of the cache, or downloads it into it. What is not the bundle that was asked for is refused.</summary>
public sealed class BundleDownload : DownloadHandler
{
    private const int HashLength = 32;

    private readonly BundleCache _cache = Host.Current.Get<BundleCache>();
    private readonly string _name;
    private readonly string? _version;
    private readonly uint _crc;
    private string _file = "";

    /// <summary>The version is the hash of the bundle, or a number that its maker counts; without one it is not kept. The checksum
    /// is not looked at when it is 0.</summary>
    public BundleDownload(string name, string? version = null, uint crc = 0)
    {
        (_name, _version, _crc) = (name, version, crc);
        IsCached = version != null && _cache.Has(name, version);
    }

    /// <summary>Whether this version was in the cache when it was asked for.</summary>
    public bool IsCached { get; }

    /// <summary>Open, once the request has succeeded; it belongs to whoever asked.</summary>
    public Bundle? Bundle { get; private set; }

    protected internal override bool TryServe() => _version != null && (Bundle = _cache.Open(_name, _version, _crc)) != null;

    protected internal override Stream Begin() => File.Create(_file = _cache.NewFile());

    protected internal override void End()
    {
        using (var file = File.OpenRead(_file))
        {
            var (hash, crc) = Bundle.Measure(file);
            if ((_crc != 0 && _crc != crc) || (_version is { Length: HashLength } && _version != hash))
                throw new InvalidDataException($"The bundle {_name} is damaged or another one");
        }
        Bundle = Bundle.Open(_file) ?? throw new InvalidDataException($"{_name} is no bundle");
        if (_version != null)
            _cache.Keep(_file, _name, _version);
        else
            File.Delete(_file);
    }

    protected internal override void Drop() => File.Delete(_file);
}
