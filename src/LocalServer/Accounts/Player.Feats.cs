using Duskroll.LocalServer.Content;
using Duskroll.Social.Chat;

namespace Duskroll.LocalServer.Accounts;

public sealed partial class Account
{
    /// <summary>What he has achieved lately, and others haven't heard of.</summary>
    public List<Feat> Feats { get; set; } = [];

    /// <summary>A rank or a tank that he has reached; none for a token that he has drawn.</summary>
    public sealed record Feat(UniqueId What, DateTime Time);
}

// What others hear of him. His game says when they may, and this server what there is to tell.
public sealed partial class Player
{
    private const int MostFeats = 5;

    /// <summary>Later it is no news.</summary>
    private static readonly TimeSpan _newsTime = TimeSpan.FromHours(1);

    /// <summary>What there is to tell of him, each in all languages. It is told once.</summary>
    public List<Dictionary<string, string>> TakeFeats()
    {
        var feats = Account.Feats.FindAll(feat => Now - feat.Time < _newsTime);
        Account.Feats.Clear();
        return feats.ConvertAll(feat => Describe(feat.What));
    }

    private void NoteRank()
    {
        if (Data.Ranks.IndexOf(Rank) >= PlayerEventsController.FirstRankToTell)
            Note(User.rankId);
    }

    private void NoteTank(UniqueId id)
    {
        if (Data.Tanks[id].Tier > PlayerEventsController.HighestTierOfNoInterest)
            Note(id);
    }

    public void NoteToken() => Note(UniqueId.Empty);

    private void Note(UniqueId feat)
    {
        Account.Feats.Add(new(feat, Now));
        if (Account.Feats.Count > MostFeats)
            Account.Feats.RemoveAt(0);
    }

    private Dictionary<string, string> Describe(UniqueId feat)
    {
        var (rank, tank) = (Data.Ranks.Get(feat), Data.Tanks.Get(feat));
        var sentence = rank != null ? "has-new-rank" : tank != null ? "has-new-tank" : "has-drawn-token";
        var title = (rank?.TitleKey ?? tank?.TitleKey)?.Id;
        return ServerTexts.Fill(ServerTexts.Say($"social-chat.{sentence}"), language =>
        {
            var name = title == null ? "" : ServerTexts.Say(title, language.Name);
            return tank == null ? [User.name!, name] : [User.name!, tank.Tier, name];
        });
    }
}
