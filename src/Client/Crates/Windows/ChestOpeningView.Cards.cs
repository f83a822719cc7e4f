/*
 * Reveals the contents of the current crate. AnimateCards waits for _rewardsReceived, turns it
 * into prizes and cards, and puts them into _cardGrid one by one; prizes with a caption first get
 * the special panel to themselves. WaitChestOpener starts it after the lid opens, and it ends by
 * acknowledging the rewards and letting the player go on. ClearStage must empty the stage before
 * the next crate, since the grid and panel are shared by all crates of the view.
 */
using System.Collections;
using Duskroll.Battle.View;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

// The crate's contents: special prizes are shown alone first, then money and cards together.
public sealed partial class ChestOpeningView
{
    private const int MaxCardsInRow = 5;

    /// <summary>Animates the contents out of the crate, once they are known.</summary>
    public IEnumerator AnimateCards()
    {
        // ShowRewards ends this wait by setting the field.
        yield return Wait.While(() => _rewardsReceived == null);
        // Kept in a local because CloseView can move the field on to the next crate while this
        // routine runs, and the receipt below must be for this one.
        var rewards = _rewardsReceived!;
        // Cards without data are left out, and the rarest come first.
        var cards = (rewards.cards ?? []).Select(card => (Data: App.UserProfileData.PowerUpCards.Get(card.Key), card.Value.amount))
            .Where(card => card.Data != null).OrderByDescending(card => card.Data!.CardRarity).ToList();
        // The list fixes the prizes now: GetPrizes reads _freeChestRewards, which may be cleared
        // later, and the count is needed before the first card.
        var prizes = GetPrizes(rewards).ToList();
        // Spreads the cards over about a second, but not faster than the minimum: 4 cards wait
        // 0.25 s each, 30 cards 0.05 s instead of 0.033 s. Without cards the prizes use a delay of
        // 1 s.
        var delay = MathF.Max(1f / Math.Max(1, cards.Count), MinCardDelay);
        ArrangeStage(cards.Count + prizes.Count);

        foreach (var prize in prizes)
        {
            // Waits for the whole solo scene before the prize joins the grid.
            if (prize.Caption != null)
                yield return StartRoutine(PlaySpecialAnimation(prize));
            var card = new SpecialCardItem();
            card.SetUp(prize.Card);
            Add(card);
            yield return Wait.Seconds(delay * 0.4f);
            App.GarageAudio?.PlayChestOpeningSpecialCard();
            yield return Wait.Seconds(delay * 0.6f);
        }
        foreach (var card in _cardGrid.Object.GetAllBelow<SpecialCardItem>())
            card.ActivateParticleEffects();
        // The panel stays on between prizes, so it fades out once, after the last. It is off if no
        // prize had a caption.
        if (_specialPanel.Active)
            yield return StartRoutine(FinishSpecialPrizesAnimation());

        // The amounts are sums for the whole purchase, so with later crates these calls leave the
        // visible counters as they are.
        foreach (var gain in Gains)
            gain.Leap(_chestOpener);
        foreach (var (data, amount) in cards)
        {
            var card = new PowerUpCardRewardItem { Shines = data!.CardRarity == PowerUpCardData.Rarity.Legendary };
            card.SetUp(data, amount);
            Add(card);
            if (card.Shines)
                App.GarageAudio?.PlayChestOpeningSpecialCard();
            else
                App.GarageAudio?.PlayChestOpeningSimpleCard();
            yield return Wait.Seconds(delay);
        }
        // CloseView acknowledges too, so the same rewards can arrive there twice.
        Host.Get<CrateReceipts>().Acknowledge(rewards);
        EnableBacks();
    }

    /// <summary>Returns all rewards except cards. A free second crate has no patterns, decals, free fuel or tokens.</summary>
    private IEnumerable<Prize> GetPrizes(ChestRewards rewards)
    {
        // An empty _freeChestRewards marks the free second crate: ShowRewards fills the list, and
        // FreeChestItemGet clears it before that crate starts.
        var (data, special) = (App.UserProfileData, rewards.specialPrizes);
        if (_freeChestRewards.Count > 0)
        {
            // The pack is matched by whole hours, so one of 1.5 hours fits the value 1. With 0
            // hours a null is prepended and skipped below.
            var hours = rewards.unlimitedEnergyTime;
            var fuel = (special?.unlimitedEnergy ?? []).Select(App.UnlimitedEnergyPacks.Get);
            foreach (var pack in fuel.Prepend(
                hours > 0 ? App.UnlimitedEnergyPacks.FirstOrDefault(pack => (int)pack.Duration.TotalHours == hours) : null))
            {
                if (pack != null)
                    yield return new(
                        new(new("fuel/free"), Utils.FormatTimeSpanShortestTimeLeft(pack.Duration), Texts.FreeFuel),
                        Texts.FreeFuel, pack.Title, ShowCan);
            }
            // An id is tried as a pattern first, then as a decal; one that yields no thumbnail in
            // either is skipped.
            foreach (var id in special?.patternDecal ?? [])
            {
                if (data.TankPatterns.Get(id) is { Thumbnail: { } paint } pattern)
                    yield return new(
                        new(paint, "", pattern.Title), Texts.NewPaint, pattern.Title,
                        view => ShowTank(view, customs => customs.ApplyPattern(pattern.CreatePatternItem())));
                else if (data.TankDecals.Get(id) is { Thumbnail: { } sign } decal)
                    yield return new(
                        new(sign, "", decal.Title), Texts.NewDecal, decal.Title,
                        view => ShowTank(view, customs => customs.ApplyDecal(decal.CreateDecalItem())));
            }
        }
        foreach (var prize in special?.ammo ?? [])
        {
            if (data.Ammo.Get(prize.id) is { Thumbnail: { } picture } shells)
                yield return new(
                    new(picture, $"x{prize.amount}", BundleItem.Call(shells.Title, prize.IsTooMuch)),
                    Texts.NewShells.GetLocalized(shells.Title),
                    $"x{prize.amount}",
                    null);
        }
        // Ends the sequence before the tokens, so they must stay last.
        if (_freeChestRewards.Count == 0 || App.IntegralShopManager is not { IsUnlcokActive: true })
            yield break;
        foreach (var prize in special?.tokens ?? [])
        {
            // Tokens have no caption and go straight to the grid.
            if (data.TankTokenDatas.Get(prize.id) is { Thumbnail: { } picture } token && prize.amount > 0)
                yield return new(new(picture, $"x{prize.amount}", BundleItem.Call(token.Title, prize.IsTooMuch)), null, "", null);
        }
    }

    /// <summary>
    /// Needs a prize with a caption. ShowOn decides between the turning model and the flat picture.
    /// </summary>
    private IEnumerator PlaySpecialAnimation(Prize prize)
    {
        (_newItemText.Text, _specialName.Text) = (prize.Caption!, prize.Story);
        (_specialModel.Active, _specialPicture.Active, _specialPicture.Picture) =
            (prize.ShowOn != null, prize.ShowOn == null, prize.Card.Picture);
        prize.ShowOn?.Invoke(_specialModel);
        (_specialPanel.Active, _specialPanel.Alpha) = (true, 1);
        _specialMotion.Play("Come");
        App.GarageAudio?.PlayChestOpeningSpecialCardAnimation();
        yield return Wait.Seconds(SpecialTime);
        // The panel itself stays on as a backdrop until the next prize or the fade.
        _specialModel.Active = _specialPicture.Active = false;
    }

    private IEnumerator FinishSpecialPrizesAnimation()
    {
        _specialMotion.Play("FadeOut");
        // Outlasts the 0.6 s clip, so the panel isn't cut off while still visible.
        yield return Wait.Seconds(0.8f);
        _specialPanel.Active = false;
    }

    private void ShowCan(ModelView view) => (view.Model, view.Yaw) = (Host.Get<ModelKit>().MakeCan(Look.Gold), 150);

    private static void ShowTank(ModelView view, Action<TankVisualCustoms> wear)
    {
        view.ShowOwnTank();
        // Shows the tank's side, which has the decals.
        view.Yaw = 210;
        // Without customs on the model, the tank is shown as it is.
        if (view.Model?.GetBelow<TankVisualCustoms>() is { } customs)
            wear(customs);
    }

    /// <summary>
    /// The grid's child is the flight's object, not the card, which is why AnimateCards searches
    /// below the children.
    /// </summary>
    private void Add(Widget card) => _cardGrid.Object.AddChild(new Flight(card, _chestOpener).Object);

    /// <summary>Shrinks the crate to make room for many cards.</summary>
    private void ArrangeStage(int cards)
    {
        // 5 items still fit in one row at full size; 6 give the higher grid and the smaller crate.
        var isFull = cards > MaxCardsInRow;
        (_cardGrid.Height, _chestOpener.Scale) = (isFull ? 524 : 440, isFull ? 0.78f : 1);
        _cardGrid.Planned = cards;
    }

    /// <summary>
    /// Leaves the gain counters alone, so they stay visible between the crates of a purchase;
    /// Forget hides them.
    /// </summary>
    private void ClearStage()
    {
        // Loops over a copy, because destroying a card may change the children.
        foreach (var card in _cardGrid.Object.Children.ToArray())
            card.Destroy();
        _cardGrid.Planned = 0;
        _chestOpener.Scale = 1;
        _rays.Active = _specialPanel.Active = false;
    }

    /// <summary>A prize that is shown alone before it joins the cards; without a caption it joins them directly.</summary>
    private sealed record Prize(Reward Card, string? Caption, string Story, Action<ModelView>? ShowOn);
}
