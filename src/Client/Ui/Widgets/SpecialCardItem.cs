namespace Duskroll.Ui.Widgets;

/// <summary>Content of a crate other than cards: paint, free fuel, ammunition or tokens.</summary>
public sealed class SpecialCardItem : WonCard
{
    public void SetUp(Reward prize) => Show(prize.Picture, prize.Name, prize.Amount, Engine.Interface.Look.Gold, isCard: false);

    public void ActivateParticleEffects() => Shines = true;
}
