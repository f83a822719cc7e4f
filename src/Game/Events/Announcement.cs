namespace Duskroll.Events;

/// <summary>A news item with its translations.</summary>
public sealed class Announcement
{
    /// <summary>Key of the text for languages without a translation.</summary>
    private const string AnyLanguage = "default";

    public Dictionary<string, string> Title { get; set; } = [];

    public Dictionary<string, string> Content { get; set; } = [];

    public DateTime? StartDate { get; set; }

    public DateTime? EndDate { get; set; }

    /// <summary>The date shown with the item.</summary>
    public DateTime DisplayDate { get; set; }

    public string ImageUrl { get; set; } = "";

    public string FacebookLink { get; set; } = "";

    public string GenericLink { get; set; } = "";

    /// <summary>True to open the item automatically, once.</summary>
    public bool ForceDisplay { get; set; }

    public string GetTitle() => GetWords(Title);

    public string GetContent() => GetWords(Content);

    public bool CanShow() => StartDate is not { } start || EndDate is not { } end || (start < App.ServerTime && App.ServerTime < end);

    private static string GetWords(Dictionary<string, string> words) =>
        words.GetValueOrDefault(LocalizationManager.CurrentLanguage) ?? words.GetValueOrDefault(AnyLanguage) ?? "";
}
