using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Duskroll.Players;

namespace Duskroll.Battle.View.Hud;

/// <summary>Selects the ammunition: the standard one and the loadout side by side, each with its key. On phones only the selected one is
/// visible until the selector is opened.</summary>
public sealed partial class AmmoSelector : Widget
{
    private const string SaveAmmoIdKey = "SaveAmmoIdKey";
    private const float TimeToAutoClose = 5;
    private const float AutoOpenDelay = 0.5f;

    private readonly List<AmmoSlot> _slots = [];
    private TankController? _controller;
    private bool _autoOpen;

    /// <summary>Called after each selection.</summary>
    public Action? SelectedAmmo { get; set; }

    public bool Opened { get; private set; }

    /// <summary>Slots of the loadout, without the standard ammunition.</summary>
    [ForTests]
    public IReadOnlyList<AmmoSlot> Slots => _slots;

    /// <summary>Preference for the selection at the start of the next battle. Uses the public id, since the private one is a
    /// secret.</summary>
    private static string SaveKey => $"{SaveAmmoIdKey}_{App.UserProfile?.PublicId}";

    public void Setup(TankController controller)
    {
        Unbind();
        _controller = controller;
        controller.EventSelectedAmmo += UpdatedAmmo;
        controller.EventConsumedAmmo += UpdatedAmmo;
        Refresh();
        LastUseAmmo();
    }

    public void Refresh()
    {
        if (!_controller.Exists())
            return;
        var selected = _controller.SelectedAmmo;
        _current.Setup(selected);
        _current.Refresh(AmountOf(selected));
        _standard.IsSelected = selected.Standard;
        foreach (var slot in _slots)
        {
            var amount = AmountOf(slot.Ammo!);
            slot.Refresh(amount);
            slot.IsSelected = slot.Ammo == selected;
            // Ammunition that was used up during the battle keeps its slot.
            slot.Active |= amount > 0;
        }
        var kinds = 1 + _slots.Count(static slot => slot.Active);
        _drawer.Scale = MathF.Min(1, MaxWidth / ((kinds * (AmmoSlot.Side + Gap)) - Gap));
    }

    /// <summary>Restores the last selection if it is still equipped and not used up.</summary>
    public void LastUseAmmo()
    {
        var saved = Host.Get<Preferences>().GetText(SaveKey, UniqueId.Empty.ToString());
        if (UniqueId.TryParse(saved, out var id) && App.UserProfile?.EquippedAmmoDatas?.Any(item => item?.UniqueId == id) == true
            && App.NetworkManager.Ammo.Get(id) is { } ammo && (ammo.Standard || AmountOf(ammo) > 0))
            SelectAmmo(ammo);
    }

    public void SelectAmmo(AmmoData? data)
    {
        if (data == null)
            return;
        _controller?.SelectAmmo(data);
        SelectedAmmo?.Invoke();
        Host.Get<Preferences>().Set(SaveKey, data.UniqueId.ToString());
    }

    /// <summary>Selects by position; 0 is the standard ammunition. Hidden slots are ignored.</summary>
    public void Choose(int place)
    {
        if (place == 0)
            _standard.Select();
        else if (place <= _slots.Count && _slots[place - 1].Active)
            _slots[place - 1].Select();
    }

    public void OpenSelector() => OpenSelector(TimeToAutoClose);

    public void OpenSelector(float secondsToAutoClose)
    {
        Refresh();
        ShowDrawer(true);
        ScheduleAutoClose(secondsToAutoClose);
    }

    public void ScheduleAutoClose(float time)
    {
        StopRoutines();
        StartRoutine(AutoCloseSelector(time));
    }

    public void CloseSelector()
    {
        Refresh();
        ShowDrawer(false);
    }

    public void UpdatedAmmo(AmmoData ammo) => CloseSelector();

    /// <summary>Opens the selector once, early in the battle.</summary>
    public void AutoOpen(float secondsToClose)
    {
        if (_autoOpen)
            return;
        _autoOpen = true;
        StartRoutine(Open());

        IEnumerator Open()
        {
            yield return Wait.Seconds(AutoOpenDelay);
            if (_controller is { UserProfile.Profile.HasAmmo: true })
                OpenSelector(secondsToClose);
        }
    }

    protected override void OnCreated()
    {
        _standard.Setup(App.NetworkManager.StandardAmmo);
        foreach (var item in App.UserProfile?.EquippedAmmoDatas ?? [])
        {
            if (item is { Data.Standard: false })
                AddSlot(item.Data);
        }
    }

    protected override void OnDestroyed() => Unbind();

    private void ShowDrawer(bool isOpen)
    {
        Opened = isOpen;
        if (!Device.IsPhone)
            return;
        _current.Active = !isOpen;
        if (isOpen)
            _drawer.Show();
        else
            _drawer.Dismiss();
    }

    private IEnumerator AutoCloseSelector(float time)
    {
        yield return Wait.Seconds(time);
        if (Opened)
            CloseSelector();
    }

    private int AmountOf(AmmoData ammo) => _controller?.UserProfile?.GetAmmoAmount(ammo) ?? 0;

    private void Unbind()
    {
        if (_controller == null)
            return;
        _controller.EventSelectedAmmo -= UpdatedAmmo;
        _controller.EventConsumedAmmo -= UpdatedAmmo;
    }
}
