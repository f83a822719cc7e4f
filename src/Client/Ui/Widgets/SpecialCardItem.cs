namespace Duskroll.Ui.Widgets;

/// What a crate holds besides its cards: paint, free fuel, shells or tokens.
public sealed class SpecialCardItem : WonCard
{
    public void SetUp(Reward prize) => Show(prize.Picture, prize.Name, prize.Amount, Engine.Interface.Look.Gold, isCard: false);

    public void ActivateParticleEffects() => Shines = true;
}
