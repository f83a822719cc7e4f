/*
 * Builds the scene objects of collectable items on demand. Register gives an item type a model
 * factory, a light colour and a size; its local Add wraps them in a template that calls Make, and
 * hands Make a second template for the feedback on collection. Make puts the model, a parachute
 * and a highlight under one PickupLook. The highlight starts inactive, and switching it on starts
 * the light and the chime and lets PickupLook.OnFrame move the model.
 */
using Duskroll.Battle.Sim.Pickups;
using Duskroll.Battle.View.Tanks;
using Duskroll.Core.Audio;
using Duskroll.Core.Managers;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View.Pickups;

/// <summary>Templates for the models, effects and sounds of all item types.</summary>
public static class PickupLooks
{
    /// <summary>Maximum distance in metres at which an item's sound is audible.</summary>
    private const float Earshot = 45;

    public static void Register(Templates templates)
    {
        Add(ItemType.FixPackItem, new(0x6BE04A), static kit => kit.MakeSupply(Supply.Toolbox));
        Add(ItemType.SoftCurrencyItem, new(0xC4DDF2), static kit => kit.MakeSilver(new(0.8f, 0.8f), 0.85f), size: 1.4f);
        Add(ItemType.HardCurrencyItem, new(0xFFC21F), static kit => kit.MakeSupply(Supply.Bars));
        Add(ItemType.DamagePowerUpItem, new(0xFF3A44), static kit => kit.MakeSupply(Supply.Shell));
        Add(ItemType.FireRatePowerUpItem, new(0xFF9A2A), static kit => kit.MakeSupply(Supply.Shells));
        Add(ItemType.ScoreItem, new(0xC08BFF), static kit => kit.MakeSupply(Supply.Star));
        Add(ItemType.GasItem, new(0xB4E03A), static kit => kit.MakeCan(new(0x7FA83A)), size: 1.6f);

        void Add(ItemType type, Color light, Func<ModelKit, SceneObject> make, float size = 1)
        {
            // Created once per Add call and not registered by name: items of this type share it
            // through PickedUpFeedback. Highlight and feedback get the same light, so their
            // colours match.
            var taken = new Template($"{ItemLook.TemplateOf(type)} taken", () => MakeFeedback(light));
            templates.Register(
                new Template(ItemLook.TemplateOf(type), () => Make(make(Host.Current.Get<ModelKit>()), size, light, taken).Object));
        }
    }

    private static PickupLook Make(SceneObject model, float size, Color light, Template taken)
    {
        // Only the model is scaled; parachute and highlight keep their size. PickupLook.OnFrame
        // rewrites position and rotation but not scale, so this value lasts.
        model.LocalScale = new Vector3(size);
        var parachute = Host.Current.Get<ModelKit>().MakeSupply(Supply.Parachute);
        var highlight = new SceneObject("Highlight") { Active = false };
        highlight.AddChild(new LightColumn { Color = light.Fade(0.75f) }.Object);
        highlight.AddChild(BattleEffects.MakeLure(light).Object);
        highlight.AddChild(BattleEffects.MakeLanding().Object);
        var chime = BattleSounds.Current.Get("lure", BattleSounds.Current.World, 0.5f);
        // The source sits on the highlight and not on the root, so that PlaysWhenEnabled ties the
        // loop to the highlight's activation.
        var source = highlight.CreateAudioSource(chime, loop: true);
        (source.PlaysWhenEnabled, source.MinDistance, source.MaxDistance) = (true, 5, Earshot);
        var look = new PickupLook { Model = model, SpawnerObject = parachute, HighlightEffect = highlight, PickedUpFeedback = taken };
        look.Object.AddChild(model);
        look.Object.AddChild(parachute);
        look.Object.AddChild(highlight);
        // Has to follow the AddChild calls, because the recursion reaches only children that are
        // already attached.
        MoveToLootLayer(look.Object);
        return look;
    }

    private static void MoveToLootLayer(SceneObject item)
    {
        item.Layer = Layers.Loot;
        foreach (var child in item.Children)
            MoveToLootLayer(child);
    }

    /// <summary>Effect for a collected item; its sound is positional, so that other players hear it, too.</summary>
    private static SceneObject MakeFeedback(Color light)
    {
        var effect = BattleEffects.MakeTaken(light).Object;
        var source = effect.CreateAudioSource(BattleSounds.Current.Get("taken", BattleSounds.Current.World, 0.7f));
        source.PlaysWhenEnabled = true;
        // Nothing here keeps a reference to the effect, so it schedules its own removal; a longer
        // sound needs a longer delay.
        effect.Destroy(2);
        return effect;
    }
}
