using System.Text.RegularExpressions;
using Duskroll.Services.Modules;

namespace Duskroll.Social.Chat;

/// <summary>Masks banned words in the player's own messages.</summary>
public sealed partial class ChatBlackList : IDisposable
{
    private const string Masked = "***";

    private HashSet<string>? _wordsSet;
    private bool _rebuildSet;

    public ChatBlackList() => RemoteConfig.Changed += RebuildSet;

    public static Config GetConfig() => RemoteConfig.Get("ChatBlackList", Config.Default);

    public void Dispose() => RemoteConfig.Changed -= RebuildSet;

    /// <summary>Reloads the words before the next text is filtered.</summary>
    public void RebuildSet() => _rebuildSet = true;

    /// <summary>Replaces banned words with "***", regardless of case and punctuation. Appends a space to each word, including the last
    /// one.</summary>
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
