using Duskroll.LocalServer.Content;
using Duskroll.Social.Chat;

namespace Duskroll.LocalServer.Accounts;

public sealed partial class Account
{
    /// <summary>Recent achievements that the chat hasn't announced yet.</summary>
    public List<Feat> Feats { get; set; } = [];

    /// <summary>An achieved rank or tank; <c>What</c> is empty for a token from the lucky draw.</summary>
    public sealed record Feat(UniqueId What, DateTime Time);
}

// Achievements that the chat announces. The client triggers the announcement; the server knows the achievement and writes the text.
public sealed partial class Player
{
    private const int MaxFeats = 5;

    /// <summary>Age at which an achievement is no longer announced.</summary>
    private static readonly TimeSpan _newsTime = TimeSpan.FromHours(1);

    /// <summary>Returns the achievements to announce, each in all languages, and removes them.</summary>
    public List<Dictionary<string, string>> TakeFeats()
    {
        var feats = Account.Feats.FindAll(feat => Now - feat.Time < _newsTime);
        Account.Feats.Clear();
        return feats.ConvertAll(feat => Describe(feat.What));
    }

    private void AddRankFeat()
    {
        if (Data.Ranks.IndexOf(Rank) >= PlayerEventsController.FirstRankToTell)
            AddFeat(User.rankId);
    }

    private void AddTankFeat(UniqueId id)
    {
        if (Data.Tanks[id].Tier > PlayerEventsController.HighestTierOfNoInterest)
            AddFeat(id);
    }

    public void AddTokenFeat() => AddFeat(UniqueId.Empty);

    private void AddFeat(UniqueId feat)
    {
        Account.Feats.Add(new(feat, Now));
        if (Account.Feats.Count > MaxFeats)
            Account.Feats.RemoveAt(0);
    }

    private Dictionary<string, string> Describe(UniqueId feat)
    {
        var (rank, tank) = (Data.Ranks.Get(feat), Data.Tanks.Get(feat));
        var sentence = rank != null ? "has-new-rank" : tank != null ? "has-new-tank" : "has-drawn-token";
        var title = (rank?.TitleKey ?? tank?.TitleKey)?.Id;
        return ServerTexts.Format(ServerTexts.Get($"social-chat.{sentence}"), language =>
        {
            var name = title == null ? "" : ServerTexts.Get(title, language.Name);
            return tank == null ? [User.name!, name] : [User.name!, tank.Tier, name];
        });
    }
}
