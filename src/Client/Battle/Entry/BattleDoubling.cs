using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Services.Ads;
using Duskroll.Shop;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry;

/// <summary>Offers to count a battle twice for rank and level: free, for gold, or for a video. Beginners' battles are doubled without
/// asking. Its coroutines run on the window, so that they continue while this widget is inactive.</summary>
public sealed class BattleDoubling : Widget
{
    internal const int FirstLevelOfChoice = 5;

    /// <summary>Height that the plate around the offer needs for the buttons, or for the note alone.</summary>
    private const float OfferRoom = 172;
    private const float NoteRoom = 50;

    private readonly Component _window;
    private readonly PriceButton _free;
    private readonly PriceButton _gold;
    private readonly PriceButton _video;
    private readonly Widget _offer;
    private readonly Label _countedTwice = new(Texts.CountedTwice, Look.Strong with { Size = 21, Color = Look.Good })
    {
        Anchor = Anchor.BottomEdge, Margins = new(28, 0, 28, 20), Height = 30, Wraps = false, Active = false,
    };

    /// <summary>True while a way to double is in progress: blocks the others, since a battle can be doubled only once.</summary>
    private bool _isUnderWay;

    public BattleDoubling(Component window)
    {
        (_window, Anchor, Height) = (window, Anchor.BottomEdge, OfferRoom);
        Children =
        [
            _countedTwice,
            _offer = new Widget
            {
                Anchor = Anchor.BottomEdge, Margins = new(28, 0, 28, 26), Height = 146, Active = false, Children =
                [
                    new Divider { Anchor = Anchor.TopEdge, Height = 2 },
                    new Label(Texts.CountTwice, Look.Caption)
                    {
                        Anchor = Anchor.TopEdge, Margins = new(0, 18, 0, 0), Height = 26, Wraps = false,
                    },
                    new HorizontalLayout
                    {
                        Anchor = Anchor.BottomEdge, Height = 90, Spacing = 12, Children =
                        [
                            _free = MakeWay(Look.Claim, CountFree),
                            _gold = MakeWay(Look.Premium, () => Count(ForGold)),
                            _video = MakeWay(Look.Plain, CountForVideo),
                        ],
                    },
                ],
            },
        ];
    }

    /// <summary>Called with the height that this widget needs now.</summary>
    public Action<float>? Fitted { get; set; }

    /// <summary>Coroutine that shows the additional progress once the server has granted it.</summary>
    public required Func<IEnumerator> Counted { get; init; }

    /// <summary>Score of the battle, pickups included.</summary>
    public int Score { get; set; }

    /// <summary>How often the battle counts in total.</summary>
    public int Times { get; private set; } = 1;

    /// <summary>How many of <see cref="Times"/> came with the last request.</summary>
    public int Added { get; private set; } = 1;

    private static AdsPlacementData? ForNothing => VideoOffer.Find("Double Reward");

    private static AdsPlacementData? ForGold => VideoOffer.Find("Double Reward for Gold");

    private static AdsPlacementData? ForVideo => VideoOffer.Find("Double Reward for a Video");

    /// <summary>Whether the account server counts this battle: not without an account, and not offline.</summary>
    private static bool IsCounted => App.UserProfile is { } player && player.Id != UniqueId.Empty && !App.NetworkManager.OfflineMode;

    private static bool CanChoose => IsCounted && App.UserProfile is { PlayerLevel.Level: >= FirstLevelOfChoice };

    /// <summary>True for beginners, whose battles are doubled without asking.</summary>
    public static bool IsGiven => IsCounted && !CanChoose;

    /// <summary>Shows the ways to double that are left today.</summary>
    public void Offer()
    {
        if (_isUnderWay)
            return;
        var (isFree, isForGold) = (CanChoose && IsLeft(ForNothing), CanChoose && IsLeft(ForGold));
        var isForVideo = CanChoose && ForVideo is { } video && AdsManager.CanShowVideo(video, isCustom: true, needVideo: true);
        (_free.Active, _gold.Active, _video.Active) = (isFree, isForGold && !isFree, isForVideo && !isFree);
        Fit(isFree || isForGold || isForVideo, _countedTwice.Active);
        _free.Verb = _gold.Verb = _video.Verb = $"×{App.ActivityData.extraBattleRewardMultiple}";
        _free.Note = Texts.Free;
        _video.ShowOther("video", Texts.Video);
        if (!isForGold || App.UserProfile is not { } player)
            return;
        var cost = ForGold!.CurrencyReward.HardCurrency;
        _gold.ShowPrice(Store.Currency.Hard, cost);
        // Disabled, the button would hide that the price is red.
        _gold.Style = player.HardCurrency >= cost ? Look.Premium : Look.Plain;
    }

    public IEnumerator CountFree() => Count(ForNothing);

    private static bool IsLeft(AdsPlacementData? placement) => placement != null && App.UserProfile is { } player
        && (player.GetAdsPlacementState(placement)?.CycleCount ?? 0) < placement.CustomCycleLimitCount;

    private PriceButton MakeWay(ButtonStyle style, Func<IEnumerator> count) =>
        new("", style) { Grow = 1, Height = 90, Run = () => _window.StartTask(count()) };

    private void Fit(bool isOffered, bool isCountedTwice)
    {
        (_offer.Active, _countedTwice.Active) = (isOffered, isCountedTwice);
        Fitted?.Invoke(isOffered ? OfferRoom : isCountedTwice ? NoteRoom : 0);
    }

    private IEnumerator CountForVideo()
    {
        if (_isUnderWay)
            yield break;
        _isUnderWay = true;
        using var shown = App.ShowUnreportedVideo(ForVideo!, isCustom: true);
        yield return shown;
        _isUnderWay = false;
        if (shown.Valid)
            yield return Count(ForVideo, isVideo: true);
        else
            Offer();
    }

    /// <summary>Asks the server to count the battle again, and shows only what it grants.</summary>
    private IEnumerator Count(AdsPlacementData? placement, bool isVideo = false)
    {
        if (_isUnderWay || placement == null || App.UserProfile == null)
            yield break;
        _isUnderWay = true;
        var answer = App.ClaimExtraReward(new()
        {
            placement = placement.UniqueId, battle = App.NetworkManager.MatchInfo?.BattleId ?? default, score = Score, isVideo = isVideo,
        });
        yield return answer;
        // Without a connection to the account server the request is sent once the player is home.
        if (answer.IsFaulted)
        {
            _countedTwice.Text = Texts.CountsAtHome;
            Fit(isOffered: false, isCountedTwice: true);
            yield break;
        }
        if (!answer.Valid)
        {
            _isUnderWay = false;
            Offer();
            answer.Demand();
        }
        // For beginners the battle counts twice without a question, so a note tells them.
        Fit(isOffered: false, isCountedTwice: !CanChoose);
        (Times, Added) = (App.ActivityData.extraBattleRewardMultiple, App.ActivityData.extraBattleRewardMultiple - 1);
        yield return Counted();
    }
}
