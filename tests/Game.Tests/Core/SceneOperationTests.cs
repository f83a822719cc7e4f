/*
 * Checks helpers that act on a running scene: protection against double clicks, snapping a list to
 * an item, effects with a minimum pause, and searches by tag or parent. Each test builds its
 * objects in the current scene of the inherited host and lets game time go by with Pass. Input
 * goes through the same device queue for each click.
 */
using Duskroll.Core.Unused;
using Duskroll.Core.Unused.Pools;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Tests.Core;

public sealed class SceneOperationTests : RunTest
{
    [Fact]
    public void AQuickSecondTouchIsSwallowed()
    {
        var clicks = 0;
        var button = new Button("Buy") { Clicked = () => clicks++ };
        button.Components.Add(new UniqueSimultaneousTouch());
        Host.Scenes.Current.Add(new Canvas { Children = [button] });
        Pass(0.5);
        Click();
        Pass(0.3);
        Click();
        Assert.Equal(1, clicks);
        // The third click comes about 0.62 seconds after the first, but only 0.31 after the
        // swallowed one. It counts, so a swallowed click does not prolong the protection.
        Pass(0.3);
        Click();
        Assert.Equal(2, clicks);
        // The purchase that the click started disables the button for longer than the double-click protection.
        button.Interactable = false;
        // Long enough for the protection to run out. Its end must not enable a button that
        // something else has disabled.
        Pass(0.6);
        Click();
        Assert.Equal(2, clicks);

        void Click()
        {
            var at = new Vector2(button.Object.Position.X, button.Object.Position.Y);
            Host.Get<Devices>().Post(InputEvent.MouseDown(at));
            Host.Get<Devices>().Post(InputEvent.MouseUp(at));
            Pass(0.01);
        }
    }

    [Fact]
    public void AListSnapsToAnItem()
    {
        var items = Enumerable.Range(0, 8).Select(i => new Panel(Look.Row) { Size = new(100, 50) }).ToArray();
        var content = new VerticalLayout { Anchor = Anchor.TopLeft, Position = new(7, 0), Children = items };
        var scroll = new Widget { Size = new(100, 200), Children = [content] };
        Host.Scenes.Current.Add(new Canvas { Children = [scroll] });
        var top = items[0].Object.Position.Y;
        // Snapping moves the content, not the items, and only vertically: X keeps its 7.
        Utils.SnapToRectVertical(scroll, content, items[3]);
        var first = content.Position;
        Assert.Equal(7, first.X);
        Utils.SnapToRectVertical(scroll, content, items[4]);
        // The next item lies one row further down, so the content has to move up by exactly one
        // row height.
        Assert.Equal(items[4].Height, content.Position.Y - first.Y, 2);
        Assert.True(items[0].Object.Position.Y > top);
    }

    [Fact]
    public void AnEffectIsNotRepeatedTooSoon()
    {
        var dust = new Utils.ParticleFX(new Template("dust", () => new ParticleEffect().Object))
        {
            ParticleOffset = Vector3.UnitY, RepeatMinTime = 1, TimeToDestroy = 0.5f,
        };
        // The minimum pause also counts from the start of the clock, so nothing is shown in the
        // first second.
        Assert.Null(Show());
        Pass(1);
        var shown = Show();
        Assert.Equal(new Vector3(2, 1, 0), shown?.Position);
        Assert.Null(Show());
        // Longer than the 0.5 seconds after which the effect is destroyed, but shorter than the
        // pause before the next one.
        Pass(0.6);
        Assert.False(shown.Exists());
        Host.Scenes.Register("next", _ => { });
        // The effect has to work again after its first scene is gone.
        Host.Scenes.Load("next");
        Pass(1.1);
        Assert.NotNull(Show());

        SceneObject? Show() => dust.ShowEffect(ObjectManager.Default, new Vector3(2, 0, 0));
    }

    [Fact]
    public void ObjectsAreFoundByTheirTagsAndAboveThemselves()
    {
        Assert.Null(Utils.FindTypeTag<EventCaller>());
        var caller = Host.Scenes.Current.Add(new EventCaller());
        caller.Object.Tag = nameof(EventCaller);
        // The search goes by a tag that equals the name of the type.
        Assert.Same(caller, Utils.FindTypeTag<EventCaller>());
        var child = Utils.Instantiate(new Template("child", () => new SceneObject { Position = Vector3.One }), caller.Object);
        // The new object is placed at its parent, and the position from the template is dropped.
        Assert.Equal(caller.Object.Position, child.Position);
        Assert.Same(caller, Utils.GetComponentUpwards<EventCaller>(child));
        // The tighter side decides: 2/4 for the width against 2/2 for the height gives 0.5, and so
        // (2, 1, 0). The depth of 0 must not upset the result.
        Assert.Equal(new Vector3(2, 1, 0), Utils.ResizeToFit(new Vector3(4, 2, 0), new Vector3(2, 2, 2)));
        // The mask 33 is 100001 in binary, so it contains layers 0 and 5 but not 2.
        Assert.True(Utils.ContainsLayer(0, 33) && !Utils.ContainsLayer(2, 33));
    }

    /// <summary>
    /// Counts a frame as a hundredth of a second. Rounding matters because a product such as 0.29 *
    /// 100 comes out just below 29 and a plain cast would lose a frame.
    /// </summary>
    private void Pass(double seconds) => Frames((int)Math.Round(seconds * 100));
}
