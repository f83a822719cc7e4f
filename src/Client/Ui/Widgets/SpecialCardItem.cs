namespace Duskroll.Ui.Widgets;

/// <summary>What a crate holds besides its cards: paint, free fuel, shells or tokens.</summary>
public sealed class SpecialCardItem : WonCard
{
    public void SetUp(Reward prize) => Show(prize.Picture, prize.Name, prize.Amount, Engine.Interface.Look.Gold, isCard: false);

    public void ActivateParticleEffects() => Shines = true;
}
