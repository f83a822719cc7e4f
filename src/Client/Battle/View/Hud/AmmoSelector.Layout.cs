/*
 * Builds the selector's widgets: the slot of the current ammunition and the drawer with the slots
 * to choose from. A phone starts with only the former visible, other devices with only the drawer.
 * AddSlot needs the drawer, so Build has to run before it.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

public sealed partial class AmmoSelector
{
    private const float Gap = 12;

    /// <summary>Space between the player's energy bar and the fire button.</summary>
    private const float MaxWidth = 376;

    private AmmoSlot _current = null!;
    private AmmoSlot _standard = null!;
    private Window _drawer = null!;

    protected override void Build()
    {
        Size = new(AmmoSlot.Side);
        Children =
        [
            _current = new AmmoSlot { Clicked = OpenSelector, Active = Device.IsPhone },
            _drawer = new Window
            {
                Anchor = Anchor.BottomRight, AllowEscape = false, Active = !Device.IsPhone,
                Components = { new HorizontalLayout { Spacing = Gap } },
                Children = [_standard = new AmmoSlot(1) { OnSelected = SelectAmmo }],
            },
        ];
    }

    private void AddSlot(AmmoData ammo)
    {
        // Key 1 belongs to the standard slot, so the first loadout slot gets 2. It stays hidden
        // until Refresh finds shells.
        var slot = new AmmoSlot(_slots.Count + 2) { OnSelected = SelectAmmo, Active = false };
        slot.Setup(ammo);
        _slots.Add(slot);
        _drawer.Object.AddChild(slot.Object);
    }
}
