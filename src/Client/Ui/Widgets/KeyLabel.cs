/*
 * Joins the current names of its keys with spaces, and writes them again on each Changed event
 * while the label is enabled.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Ui.Widgets;

/// <summary>Names of keys on the player's keyboard, updated when the layout changes.</summary>
public sealed class KeyLabel : Label
{
    private readonly Key[] _keys;
    private readonly KeyNames _names;

    public KeyLabel(TextStyle style, params Key[] keys) : base(style)
    {
        (_keys, _names, Wraps) = (keys, Host.Get<KeyNames>(), false);
        Write();
    }

    protected override void OnEnabled()
    {
        _names.Changed += Write;
        // Catches up on changes that happened while the label was disabled and not subscribed.
        Write();
    }

    protected override void OnDisabled() => _names.Changed -= Write;

    private void Write() => Text = string.Join(' ', _keys.Select(key => _names[key]));
}
