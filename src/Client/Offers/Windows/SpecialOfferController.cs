/*
 * Keeps at most one server offer on the home screen. Refresh clears the previous offer, picks the
 * next suitable one and starts Present, which loads the button and window, sets them up and may
 * open the window by itself. Present then polls until the offer is over and calls Refresh, which
 * closes the circle. SpecialOfferTiles takes the button from here, and the profile is touched
 * after each change of it.
 */
using System.Collections;
using Duskroll.Core.Assets;
using Duskroll.Core.Managers;
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Services;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Offers.Windows;

/// <summary>Shows the first available offer of those that the server has configured, with its own button and window. Continues with the
/// next one when it is no longer available.</summary>
public sealed class SpecialOfferController : HomeController
{
    private const int BattlesBefore = 2;

    /// <summary>
    /// Offers whose contents couldn't be loaded. They are passed over until the manager refreshes
    /// its offers, when ChooseAnew empties the set and they get another try.
    /// </summary>
    private readonly HashSet<UniqueId> _broken = [];
    private Routine? _offer;

    /// <summary>Button of the current offer.</summary>
    public SpecialOfferButton? Button { get; private set; }

    public SpecialOfferPopupWindow? PopUp { get; private set; }

    protected override void OnCreated() => App.RemoteOffersManager.OffersRefreshed += ChooseAnew;

    protected override void OnStart() => Refresh();

    protected override void OnDestroyed()
    {
        // The manager's event would otherwise keep calling this controller after its destruction.
        App.RemoteOffersManager.OffersRefreshed -= ChooseAnew;
        ClearOffer();
    }

    private void ChooseAnew()
    {
        _broken.Clear();
        Refresh();
    }

    private void Refresh()
    {
        ClearOffer();
        if (App.UserProfile is not { Stats.Battles: >= BattlesBefore })
            return;
        var config = ABTestManager.GetConfig<ABTestManager.OffersConfig>(ABTestManager.Test.Offers);
        // The lowest Priority value wins, and equal ones keep the order of Values because OrderBy
        // is stable. If none is suitable, no routine starts and the home screen has no offer.
        if (App.RemoteOffersManager.Values.Select(static offer => offer.CreateRemoteOfferItem()).OrderBy(static item => item.Priority)
            .FirstOrDefault(item => config.CanShowRemoteOffer(item.UniqueId) && !_broken.Contains(item.UniqueId) && IsOn(item)) is { } item)
            _offer = StartRoutine(Present(item));
    }

    /// <summary>
    /// The store decides: any order error counts as off, whatever its cause.
    /// </summary>
    private static bool IsOn(RemoteOfferData.Item item) => App.Store.CanBuy(item, Store.Currency.Unknown) == Store.OrderError.None;

    private void ClearOffer()
    {
        _offer?.Stop();
        _offer = null;
        if (PopUp.Exists())
            PopUp.Object.Destroy();
        (Button, PopUp) = (null, null);
        App.UserProfile?.Touch();
    }

    private IEnumerator Present(RemoteOfferData.Item item)
    {
        // The objects are made inside this block, before the loading task is disposed.
        using (var bundles = AssetManager.LoadBundlesTask(item.ButtonPrefab, item.PopUpPrefab))
        {
            // Built-in templates need no download.
            var (button, popUp) = (Find(item.ButtonPrefab), Find(item.PopUpPrefab));
            // One missing template is enough to wait for the download. One that was found already
            // is kept.
            if (button == null || popUp == null)
            {
                yield return bundles;
                if (!bundles.IsFaulted)
                    (button, popUp) = (button ?? Load(bundles, item.ButtonPrefab), popUp ?? Load(bundles, item.PopUpPrefab));
            }
            // A template that lacks the expected component gives null here and is treated like a
            // failed download.
            Button = button?.Make().Get<SpecialOfferButton>();
            PopUp = popUp?.Make().Get<SpecialOfferPopupWindow>();
            if (Button == null || PopUp == null)
            {
                // Excluded, since it would be chosen again.
                _broken.Add(item.UniqueId);
                Log.Warning($"The contents of offer {item.UniqueId} weren't found: {bundles.Exception?.Message}");
                Refresh();
                yield break;
            }
        }
        Button.SetUp(item, PopUp);
        PopUp.SetUp(item);
        var profile = App.UserProfile!;
        profile.Touch();
        // The window opens by itself only for an unseen offer that asks for it, and if the test
        // configuration agrees. The event is tracked only when the menus accept the window.
        if (ABTestManager.GetConfig<ABTestManager.RemoteOffersConfig>(ABTestManager.Test.RemoteOffers).CanAutoOpen(profile.Stats)
            && item is { Seen: false, AutoShow: true }
            && App.ScreenManager?.EnqueueOffer(PopUp, WindowPriority.High, item.UniqueId.ToString()) == true)
            Analytics.OfferEvent("AutoShow", "Home", "SpecialOffer", forced: false, popupGroup: 0);
        // A payment keeps the offer alive even when the store would no longer sell it. The check
        // runs once a second, so the end can be noticed up to about a second late.
        while (PopUp.IsPurchasing || IsOn(item))
            yield return Wait.Seconds(1);
        // Refresh destroys the window, so its closing must finish first.
        yield return Wait.While(() => PopUp.Exists() && PopUp.Dismissing);
        Log.Info($"Offer {item.UniqueId} is over");
        Refresh();
    }

    /// <summary>
    /// Template names are looked up by Guid, which is how an offer can name a built-in template. An
    /// id without a Guid gives null.
    /// </summary>
    private Template? Find(ObjectTemplateId? id) => id is { Guid: { } name } ? Host.Get<Templates>().Find(name) : null;

    private static Template? Load(AssetManager.BundlesLoadTask bundles, ObjectTemplateId? id) =>
        id == null ? null : bundles.LoadAsset<Template>(id);
}

/// <summary>Adds the button of the current offer to the home screen.</summary>
[HomePart(HomeEdge.OfferStrip, 5)]
public sealed class SpecialOfferTiles : HomeList<SpecialOfferButton>
{
    protected override IEnumerable<SpecialOfferButton> Find(LocalProfile profile) =>
        Host.Current.Scenes.Find<SpecialOfferController>()?.Button is { } button ? [button] : [];

    /// <summary>
    /// The button made by the controller is itself the widget, so no second one is created.
    /// </summary>
    protected override Widget Make(SpecialOfferButton thing) => thing;
}
