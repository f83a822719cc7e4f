/*
 * Presents a reward full-screen, with its picture, amount and contents, and credits it to the
 * local profile. Setup wraps the reward in a Gift together with the current profile and offers it
 * to the base window, whose steps are overridden here: Fill shows the gift, Claim credits it and
 * Celebrate lets its picture fly. A click anywhere or the end of a short time closes the window
 * through GetRewards.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>Shows a reward of a calendar and adds it to the profile, once.</summary>
public sealed class CheckInNormalRewardsPopup : ClaimWindow<CheckInNormalRewardsPopup.Gift>
{
    private const float ShowTime = 1.4f;

    private readonly Image _image = new() { Position = new(0, 70), Size = new(330), StopsPointer = false };
    private readonly Label _amount = new(Look.Value with { Size = 110, Weight = 900, Shadow = new(0, 5) })
    {
        Position = new(0, -190), Size = new(1600, 130), Align = Anchor.Centre, Wraps = false,
    };
    private readonly Label _things = new(Look.Strong with { Size = 28, Shadow = new(0, 2) })
    {
        Position = new(0, -282), Size = new(1600, 44), Align = Anchor.Centre, Wraps = false,
    };
    /// <summary>
    /// Seconds until the window closes by itself. Fill sets it anew for each gift.
    /// </summary>
    private float _left;

    /// <summary>Shows a reward of the long calendar.</summary>
    [Unused]
    public void Setup(CheckInReward reward)
    {
        // Silver comes first: gold is only looked at if silver is null or 0. If neither is above
        // 0, no window is offered.
        var (isSilver, amount) = reward.softCurrency > 0 ? (true, reward.softCurrency.Value) : (false, reward.hardCurrency ?? 0);
        if (amount > 0)
            Setup(
                Icons.Get(isSilver ? "silver" : "gold"),
                $"{amount:N0}",
                isSilver ? new() { softCurrency = amount } : new() { hardCurrency = amount });
    }

    /// <summary>
    /// The profile is remembered now, so that Claim can tell whether it has been replaced since.
    /// </summary>
    public void Setup(Picture? image, string titleOrNumber, Email.Annex reward) =>
        Offer(new(image, titleOrNumber, reward, App.UserProfile));

    public void GetRewards() => Back();

    protected override void Build()
    {
        CoversGround = true;
        Children =
        [
            new Button(new ButtonStyle(new(Color.Clear), Look.Ink))
            {
                // Invisible and larger than the window by 100 on each side, so a click anywhere
                // collects.
                Anchor = Anchor.Fill, Margins = new(-100), Shines = false, TakesEnter = true, Clicked = GetRewards,
            },
            new Rays { Position = new(0, 70), Size = new(2600) }, _image, _amount, _things,
        ];
    }

    protected override void OnFrame()
    {
        // The time is subtracted last, so it only runs while a gift is shown on top. Time spent
        // under another window doesn't count.
        if (Current == null || Dismissing || App.ScreenManager?.IsOnTop(this) != true || (_left -= Clock.UnscaledDelta) > 0)
            return;
        GetRewards();
    }

    protected override void Fill(Gift gift)
    {
        (_image.Picture, _amount.Text, _left) = (gift.Picture, gift.Title, ShowTime);
        _things.Text = string.Join(" + ", BundleItem.Of(gift.Reward).Select(static thing => thing.Name));
        App.GarageAudio?.PlayRewardSound();
    }

    protected override void Claim(Gift gift)
    {
        // A profile that was fetched meanwhile already includes the reward.
        if (App.UserProfile is { } player && player == gift.Owner)
            player.GainSilently(() => player.ApplyAnnexReward(gift.Reward));
    }

    protected override void Celebrate(Gift gift)
    {
        // A gift may have no picture, and then nothing flies.
        if (gift.Picture is { } picture)
            FlyingGain.Show(_image, picture);
    }

    /// <summary>A reward, with the profile that doesn't include it yet.</summary>
    public sealed record Gift(Picture? Picture, string Title, Email.Annex Reward, LocalProfile? Owner);
}
