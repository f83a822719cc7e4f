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
                Anchor = Anchor.Right, AllowEscape = false, Active = false,
                Components = { new HorizontalLayout { Spacing = Gap } },
                Children = [_standard = new AmmoSlot { OnSelected = SelectAmmo }],
            },
        ];
    }

    private void AddSlot(AmmoData ammo)
    {
        var slot = new AmmoSlot { OnSelected = SelectAmmo };
        slot.Setup(ammo);
        _slots.Add(slot);
        _drawer.Object.AddChild(slot.Object);
    }
}
