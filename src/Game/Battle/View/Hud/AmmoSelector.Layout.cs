/*
 * Builds the ammo selector: a slot that opens the drawer when clicked, and the drawer with a
 * column of slots. The standard slot is there from the start and AddSlot puts further ones above
 * it; selecting one in the drawer calls SelectAmmo.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

public sealed partial class AmmoSelector
{
    private const float Gap = 12;

    private AmmoSlot _current = null!;
    private AmmoSlot _standard = null!;
    private Window _drawer = null!;

    protected override void Build()
    {
        Size = new(AmmoSlot.Side);
        Children =
        [
            _current = new AmmoSlot { Clicked = OpenSelector },
            _drawer = new Window
            {
                // The standard ammo stands where the closed selector is, the others above it.
                Anchor = Anchor.Bottom, AllowEscape = false, Active = false,
                Components = { new VerticalLayout { Spacing = Gap } },
                Children = [_standard = new AmmoSlot(1) { OnSelected = SelectAmmo }],
            },
        ];
    }

    private void AddSlot(AmmoData ammo)
    {
        // The standard slot has number 1, so the first one added gets 0 + 2 = 2. The number must
        // be taken before the slot joins the list.
        var slot = new AmmoSlot(_slots.Count + 2) { OnSelected = SelectAmmo };
        slot.Setup(ammo);
        _slots.Add(slot);
        _drawer.Object.AddChild(slot.Object);
        // Moves the new slot to the top of the column, which keeps the standard one at the bottom.
        slot.Object.SiblingIndex = 0;
    }
}
