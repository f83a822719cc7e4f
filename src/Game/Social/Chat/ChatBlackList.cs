using System.Text.RegularExpressions;
using Duskroll.Services.Modules;

namespace Duskroll.Social.Chat;

/// <summary>Takes rude words out of what the player is about to say.</summary>
public sealed partial class ChatBlackList : IDisposable
{
    private const string Masked = "***";

    private HashSet<string>? _wordsSet;
    private bool _rebuildSet;

    public ChatBlackList() => RemoteConfig.Changed += RebuildSet;

    public static Config GetConfig() => RemoteConfig.Get("ChatBlackList", Config.Default);

    public void Dispose() => RemoteConfig.Changed -= RebuildSet;

    /// <summary>The next text is held against the words of then.</summary>
    public void RebuildSet() => _rebuildSet = true;

    /// <summary>Each word that stands on the list becomes "***", whatever its case and the signs around it. A space follows each word,
    /// the last one, too.</summary>
    public string Filter(string text)
    {
        if (_wordsSet == null || _rebuildSet)
            (_wordsSet, _rebuildSet) = (new(GetConfig().Words, StringComparer.Ordinal), false);
        return string.Concat(
            text.Split(' ').Select(piece => (_wordsSet.Contains(NoWord().Replace(piece.ToLower(), "")) ? Masked : piece) + " "));
    }

    [GeneratedRegex(@"[\W]+")]
    private static partial Regex NoWord();

    public sealed class Config
    {
        private static readonly Lazy<Config> _default = new(static () => new()
        {
            Words = ContentFolder.Find("chat") is { } folder ? [.. File.ReadLines(Path.Combine(folder, "forbidden-words.txt"))] : [],
        });

        [Unused]
        public bool Enabled;

        public List<string> Words = [];

        public static Config Default => _default.Value;
    }
}
