using Duskroll.Engine.Web;

namespace Duskroll.Engine.Assets;

/// <summary>Gets a bundle from the cache, or downloads it into the cache. Rejects a download with the wrong hash or checksum.</summary>
public sealed class BundleDownload : DownloadHandler
{
    private const int HashLength = 32;

    private readonly BundleCache _cache = Host.Current.Get<BundleCache>();
    private readonly string _name;
    private readonly string? _version;
    private readonly uint _crc;
    private string _file = "";

    /// <summary><paramref name="version"/> is the bundle's hash or a version number; without it the bundle isn't cached. A checksum of 0
    /// isn't verified.</summary>
    public BundleDownload(string name, string? version = null, uint crc = 0)
    {
        (_name, _version, _crc) = (name, version, crc);
        IsCached = version != null && _cache.Has(name, version);
    }

    /// <summary>True when this version was cached at the time of the request.</summary>
    public bool IsCached { get; }

    /// <summary>The open bundle, once the request has succeeded. The caller disposes it.</summary>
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
