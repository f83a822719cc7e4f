/*
 * Makes a button that reports its reason when clicked but doesn't mark itself. Its owner has to
 * call Selected on the items to show the choice.
 */
using Duskroll.Engine.Interface;
using Duskroll.Server;

namespace Duskroll.Social.Chat.Windows;

/// <summary>A reason to choose when reporting a message.</summary>
public sealed class AbuseReasonItem : Button
{
    private static readonly ButtonStyle _plain = new(
        new(Look.Night) { Cut = Look.CutSmall, Border = 2, BorderColor = Look.Line }, Look.Ink);
    private static readonly ButtonStyle _selected = new(Look.ChosenPlate with { Cut = Look.CutSmall }, Look.Ink);

    public AbuseReasonItem(AbuseReason reason, string text) : base(text, _plain)
    {
        (ItemReason, Height, Grow) = (reason, 88, 1);
        Width = 357;
        Label!.Style = Look.Strong with { Size = 28, Align = Engine.Text.TextAlign.Centre };
        // The handler is looked up on each click, so it can be set after construction; without
        // one, a click does nothing.
        Clicked = () => EventItemSelected?.Invoke(ItemReason);
    }

    public Action<AbuseReason>? EventItemSelected { get; set; }

    public AbuseReason ItemReason { get; }

    public void Selected(bool selected) => Style = selected ? _selected : _plain;
}
