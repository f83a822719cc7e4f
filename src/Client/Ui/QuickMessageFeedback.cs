/*
 * Spawns floating labels under a given parent and tracks them in one dictionary until they expire.
 * Spawn first looks for the same text under the same parent and shakes it, and otherwise adds a
 * label if there is room. OnFrame destroys the expired ones, and OnDisabled destroys the rest.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>Short texts that rise from a place in the interface. Repeating a visible one shakes it.</summary>
public sealed class QuickMessageFeedback : Component
{
    /// <summary>
    /// Keyed by the label's object. The shaker is a second player beside the one that MakeText adds
    /// for rising.
    /// </summary>
    private readonly Dictionary<SceneObject, (DateTime Since, AnimationPlayer Shaker)> _activeObjects = [];

    /// <summary>Creates a floating text.</summary>
    public Func<Label> TextPrefab { get; set; } = MakeText;

    public int MaxMessages { get; set; } = 6;

    /// <summary>
    /// The clip in MakeText also lasts 2 seconds; a smaller value cuts off its fading.
    /// </summary>
    public float SecondsToDelete { get; set; } = 2;

    [Unused]
    public void ShowMessage(SceneObject parent) => Spawn(null, parent);

    public void ShowMessage(string msg, SceneObject parent) => Spawn(msg, parent);

    protected override void OnFrame()
    {
        if (_activeObjects.Count == 0)
            return;
        // The list is a copy, so that the loop can remove entries from the dictionary.
        foreach (var (item, _) in _activeObjects.Where(o => IsOver(o.Value.Since)).ToList())
        {
            _activeObjects.Remove(item);
            item.Destroy();
        }
    }

    protected override void OnDisabled()
    {
        foreach (var item in _activeObjects.Keys)
            item.Destroy();
        _activeObjects.Clear();
    }

    private bool IsOver(DateTime created) => created.AddSeconds(SecondsToDelete) < Clock.LocalNow;

    private void Spawn(string? msg, SceneObject parent)
    {
        foreach (var (item, shown) in _activeObjects)
        {
            // A null message matches nothing, so it always asks for a new label, with the prefab's
            // own text.
            if (msg == null || item.Parent != parent || item.Get<Label>() is not { } label || label.Text != msg)
                continue;
            // Since stays as it was: a repeat doesn't prolong the display.
            shown.Shaker.Play(Shake(label));
            return;
        }
        // Checked after the search, so a repeat still shakes when the limit is reached; a new
        // message is dropped.
        if (_activeObjects.Count >= MaxMessages)
            return;
        var text = TextPrefab();
        if (msg != null)
            text.Text = msg;
        parent.AddChild(text.Object);
        _activeObjects[text.Object] = (Clock.LocalNow, text.Object.Add(new AnimationPlayer()));
    }

    /// <summary>
    /// Changes only X, while the rise changes only Y, so both can run at once.
    /// </summary>
    private static AnimationClip Shake(Label text) => new("Shake")
    {
        { Curve.Smooth(
            (0, 0), (0.05f, 14), (0.12f, -12), (0.2f, 8), (0.28f, -4), (0.34f, 0)), x => text.Position = text.Position with { X = x } },
    };

    /// <summary>
    /// Rises by 260 in 2 seconds, is opaque from 0.15 to 1.4 and then fades out.
    /// </summary>
    private static Label MakeText()
    {
        var text = new Label(Look.Value with { Outline = 2, OutlineColor = Look.Night }) { IgnoresLayout = true };
        var player = text.Object.Add(new AnimationPlayer { PlaysWhenEnabled = true });
        player.Clips.Add(new("Rise")
        {
            { Curve.Linear((0, 0), (2, 260)), y => text.Position = text.Position with { Y = y } },
            { Curve.Linear((0, 0), (0.15f, 1), (1.4f, 1), (2, 0)), a => text.Alpha = a },
        });
        return text;
    }
}
