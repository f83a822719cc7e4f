using Duskroll.LocalServer.Accounts;

namespace Duskroll.Tests.Accounts;

/// <summary>Random damage to the files of a stopped server, as by a failing disk, a crash or a mistaken edit.</summary>
internal static class Damage
{
    private const int Longest = 20_000;

    /// <summary>Damages one file and returns a description of the damage.</summary>
    public static string Do(string folder, Random random, Memory memory)
    {
        // Half of the time the database is damaged.
        var files = Directory.GetFiles(folder).Where(static file => !file.Contains(".damaged", StringComparison.Ordinal))
            .Order(StringComparer.Ordinal).ToList();
        var accounts = files.FindAll(static file => Path.GetFileName(file).StartsWith(AccountServer.FileName, StringComparison.Ordinal));
        var choice = random.Next(2) == 0 && accounts.Count > 0 ? accounts : files;
        if (choice.Count == 0)
            return "Nothing is there";
        var file = choice[random.Next(choice.Count)];
        var bytes = File.ReadAllBytes(file);
        var place = random.Next(bytes.Length + 1);
        var length = Math.Min(random.Next(4) == 0 ? random.Next(Longest) : 1, bytes.Length - place);
        var what = $"{length} bytes at {place} of {bytes.Length}";
        switch (random.Next(5))
        {
            case 0:
                bytes = bytes[..place];
                what = $"all from {place} of {bytes.Length} on";
                break;
            case 1:
                bytes.AsSpan(place, length).Clear();
                break;
            default:
                random.NextBytes(bytes.AsSpan(place, length));
                break;
        }
        File.WriteAllBytes(file, bytes);
        if (accounts.Contains(file))
            memory.Note(file.EndsWith(".last", StringComparison.Ordinal) ? Memory.Event.CopyDamaged : Memory.Event.Damaged);
        return $"{Path.GetFileName(file)} lost {what}";
    }
}
