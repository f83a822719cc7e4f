
namespace Duskroll.Events;

/// <summary>A piece of news, in every language it was written in.</summary>
public sealed class Announcement
{
    /// <summary>What stands under this is for all languages that have no words of their own.</summary>
    private const string AnyLanguage = "default";

    public Dictionary<string, string> Title { get; set; } = [];

    public Dictionary<string, string> Content { get; set; } = [];

    public DateTime? StartDate { get; set; }

    public DateTime? EndDate { get; set; }

    /// <summary>What stands on it.</summary>
    public DateTime DisplayDate { get; set; }

    public string ImageUrl { get; set; } = "";

    public string FacebookLink { get; set; } = "";

    public string GenericLink { get; set; } = "";

    /// <summary>The player's mail opens at it by itself, once.</summary>
    public bool ForceDisplay { get; set; }

    public string GetTitle() => GetWords(Title);

    public string GetContent() => GetWords(Content);

    public bool CanShow() => StartDate is not { } start || EndDate is not { } end || (start < App.ServerTime && App.ServerTime < end);

    private static string GetWords(Dictionary<string, string> words) =>
        words.GetValueOrDefault(LocalizationManager.CurrentLanguage) ?? words.GetValueOrDefault(AnyLanguage) ?? "";
}
