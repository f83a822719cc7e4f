/*
 * Packs planned content into bundle files, skips those whose signature and file are unchanged, and
 * writes a catalogue that describes them all. Run leads: it loads the state of the previous run,
 * packs or reuses the bundles, writes the catalogue, deletes outdated bundles, and saves the new
 * state and the catalogue's id. Bundles and catalogue both end in the same Write, which names a
 * file by its hash and checksum. Packed and Served collect results over the object's lifetime, and
 * Served is filled only when a run succeeds.
 */
using System.Security.Cryptography;
using System.Text;
using System.Threading;
using Duskroll.Core.Assets;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Storage;
using AssetInfo = Duskroll.Core.Assets.AssetsData.AssetBundleInfo.AssetInfo;

namespace Duskroll.LocalServer.Content;

/// <summary>Packs the content into bundles with a catalogue, into a folder that can be served as it is. Incremental: only bundles with
/// changes are packed again.</summary>
public sealed class ContentBuild(string content, string output)
{
    /// <summary>
    /// Maps bundle names to their entries. It lies in the output folder but isn't added to Served.
    /// </summary>
    private const string StateFile = "build.json";
    private const string Unfinished = ".part";

    /// <summary>Names of the bundles that this run has packed.</summary>
    public List<string> Packed { get; } = [];

    /// <summary>Files that games may download: bundles, the catalogue, and the file with its id.</summary>
    public HashSet<string> Served { get; } = [];

    /// <summary>Returns the catalogue's id, which is also written to the output. A cancelled run is repeated as a whole.</summary>
    public AssetsDataId Run(IReadOnlyList<BundlePlan> plans, CancellationToken end = default)
    {
        Directory.CreateDirectory(output);
        var state = Path.Combine(output, StateFile);
        // Without the state file, everything is packed again.
        var before = SafeFile.Read(state, static file => Json.Read<Dictionary<string, Entry?>>(Json.Parse(file))) ?? [];
        // Cancellation is noticed between bundles, not within one. It leaves the old state file in
        // place, so the next run compares with that.
        var after = plans.ToDictionary(plan => plan.Name, plan =>
        {
            end.ThrowIfCancellationRequested();
            return Pack(plan, before.GetValueOrDefault(plan.Name));
        });
        var catalogue = new AssetsData(
            Sign(after.Values.Select(e => e.signature)),
            plans.Select(plan => Describe(plan, after[plan.Name], plans)));
        var id = Write(catalogue);
        // Unchanged bundles keep their file name and stay. Names come from the state file, so they
        // are checked before anything is deleted.
        foreach (var old in before.Values.OfType<Entry>()
            .Where(b => SafeNames.IsInside(b.file) && !after.Values.Any(a => a.file == b.file)))
            File.Delete(Path.Combine(output, old.file));
        // Saved after the bundles are written, so that it doesn't list unfinished ones. If the run
        // stops before this, the old state may name deleted files, which IsWhole notices.
        SafeFile.Write(state, Encoding.UTF8.GetBytes(Json.Text(after)));
        var idFile = $"{AssetsDataId.DefaultName}.json";
        id.SaveToJson(Path.Combine(output, idFile));
        Served.UnionWith([.. after.Values.Select(bundle => bundle.file), id.AssetBundleFileName, idFile]);
        return id;
    }

    /// <summary>
    /// The line break keeps the parts apart: "ab", "c" and "a", "bc" give different signatures.
    /// </summary>
    private static string Sign(IEnumerable<string> parts) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(string.Join('\n', parts))));

    /// <summary>
    /// Dependencies are written as positions in plans: with plans A, B, C, a need for A and C
    /// becomes 0 and 2. The catalogue must therefore list the bundles in this same order.
    /// </summary>
    private static AssetsData.AssetBundleInfo Describe(BundlePlan plan, Entry entry, IReadOnlyList<BundlePlan> plans)
    {
        var places = plans.Select((p, i) => (p.Name, i)).ToDictionary(p => p.Name, p => p.i);
        var assets = plan.Templates.Select(name => new AssetInfo(name, name, [0]))
            // A scene's id is its file name without extension.
            .Concat(plan.Scenes.Select(name => new AssetInfo($"{name}.scene", name, [0])))
            .Concat(plan.Files.Select(file => Path.ChangeExtension(file, null)).Select(name => new AssetInfo(name, name, [0])));
        return new(
            plan.Name, entry.hash, entry.crc, entry.size, hasVariant: false, plan.Scenes.Count > 0,
            plan.Needs.Select(name => places[name]),
            assets);
    }

    private Entry Pack(BundlePlan plan, Entry? before)
    {
        var files = plan.Files.ToDictionary(file => file, file => File.ReadAllBytes(Path.Combine(content, file)));
        var manifest = new BundleManifest { name = plan.Name, templates = [.. plan.Templates], scenes = [.. plan.Scenes] };
        // Covers the manifest and the path and hash of each file. Needs is left out, because
        // dependencies stand in the catalogue, which is written on every run.
        var signature = Sign([Json.Text(manifest), .. files.Select(f => $"{f.Key} {Convert.ToHexString(SHA256.HashData(f.Value))}")]);
        // The signature is compared first, because IsWhole has to read the bundle.
        if (before?.signature == signature && IsWhole(before))
            return before;
        Packed.Add(plan.Name);
        return Write(manifest, files, signature, (hash, crc) => $"{plan.Name}_{hash}_{crc}");
    }

    /// <summary>Whether a packed bundle is complete. A cancelled run or a full disk may have left a part of it.</summary>
    private bool IsWhole(Entry entry)
    {
        var path = Path.Combine(output, entry.file);
        if (!SafeNames.IsInside(entry.file) || !File.Exists(path))
            return false;
        using var file = File.OpenRead(path);
        if (Bundle.Measure(file) == (entry.hash, entry.crc))
            return true;
        Log.Warning($"The bundle {entry.file} is damaged; it is packed again");
        return false;
    }

    private AssetsDataId Write(AssetsData catalogue)
    {
        var file = new KeyValuePair<string, byte[]>(
            $"{AssetsData.DefaultName}.json",
            Encoding.UTF8.GetBytes(Json.Text(Json.Write(catalogue, stored: true))));
        // Must come before the new catalogue is written, which could match the same pattern and be
        // deleted.
        foreach (var old in Directory.GetFiles(output, $"{AssetsData.DefaultName.ToLowerInvariant()}_*"))
            File.Delete(old);
        var entry = Write(
            new BundleManifest { name = AssetsData.DefaultName },
            [file], "",
            (hash, crc) => new AssetsDataId(hash, crc).AssetBundleFileName);
        return new AssetsDataId(entry.hash, entry.crc);
    }

    /// <summary>
    /// Builds the bundle in memory, because its file name depends on the hash and checksum of the
    /// finished bytes.
    /// </summary>
    private Entry Write(
        BundleManifest manifest, IEnumerable<KeyValuePair<string, byte[]>> files, string signature, Func<string, uint, string> name)
    {
        using var packed = new MemoryStream();
        Bundle.Write(packed, manifest, files);
        packed.Position = 0;
        var (hash, crc) = Bundle.Measure(packed);
        var file = name(hash, crc);
        var path = Path.Combine(output, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // Written under a temporary name and then moved, so an interrupted write leaves no partial
        // file under the final name.
        File.WriteAllBytes(path + Unfinished, packed.ToArray());
        File.Move(path + Unfinished, path, overwrite: true);
        return new Entry { signature = signature, file = file, hash = hash, crc = crc, size = packed.Length };
    }

#pragma warning disable IDE1006 // the names that stand in the file
    /// <summary>
    /// The field names are the keys in the state file.
    /// </summary>
    private sealed class Entry
    {
        public string signature = "", file = "", hash = "";
        public uint crc;
        public long size;
    }
}
