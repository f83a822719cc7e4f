using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Gallery.Battle;

/// The cards in the player's hand: one at work, one that asks for a place, one to come.
internal class DeckPage : OnlinePage
{
    private bool _hasPlayed;

    public override string Name => "battle/deck";

    protected override void Prepare(UserProfile account)
    {
        var cards = new[] { "Shield", "Airstrike", "Cloak" }.Select(name => GameData.Current.Cards.First(card => card.Name == name).UniqueId).ToList();
        (account.battleDeck, account.cardCollection, account.finishedChestsTutorial) = ([.. cards], cards.ToDictionary(id => id, _ => 2), true);
        App.InitializeUserProfile(account);
    }

    protected override void Act(float time, TankController player)
    {
        if (_hasPlayed || player.Host.Scenes.Find<GameplayBattleDeck>() is not { Opened: true } deck)
            return;
        _hasPlayed = true;
        Play(deck);
    }

    protected virtual void Play(GameplayBattleDeck deck) => deck.Choose(0);
}

/// Where shall the aeroplane strike?
internal sealed class PlacementPage : DeckPage
{
    public override string Name => "battle/placement";

    public override float ShotAfter => 11;

    protected override void Play(GameplayBattleDeck deck) => deck.Choose(1);
}
