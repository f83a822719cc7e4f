/*
 * Builds the details panel of a tech tree node and fills it with the node's state. The constructor
 * creates the widgets once; ShowNode and ShowAction then write into them, so both need _tank,
 * _techNode and _currentState, which Setup assigns first. Setup calls ShowNode for texts,
 * remaining time and price split, then ShowAction for the button. While an order runs, OnFrame
 * calls ShowAction again whenever the claim cost has changed. The button is wired to Press, and
 * its Refused callback to Explain.
 */
using System.Text.RegularExpressions;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

public sealed partial class BuyTechWindow
{
    private readonly Image _thumbnail = new() { Anchor = Anchor.Top, Position = new(0, -60), Size = new(150), StopsPointer = false };
    private readonly Label _title = new(Look.Heading with { Size = 42, Capitals = true, Align = TextAlign.Centre })
    {
        Anchor = Anchor.TopEdge, Margins = new(20, 236, 20, 0), Height = 54, Wraps = false,
    };
    private readonly Label _effect = new(Look.Body with { Align = TextAlign.Centre })
    {
        Anchor = Anchor.TopEdge, Margins = new(30, 304, 30, 0), Height = 110,
    };
    private readonly Label _story = new(Look.Note with { Size = 21, Align = TextAlign.Centre })
    {
        Anchor = Anchor.TopEdge, Margins = new(44, 420, 44, 0), Height = 92,
    };
    /// <summary>
    /// Starts at the same height as _effect, 304. They don't collide because ShowNode fills only
    /// one of them: a skill gets effect text and no rows, a research step gets rows and an empty
    /// text.
    /// </summary>
    private readonly RowList<InfoRow> _skills = new(() => new InfoRow { Height = 64 }, new VerticalLayout { Spacing = 8 })
    {
        Anchor = Anchor.TopEdge, Margins = new(20, 304, 20, 0),
    };
    private readonly Widget _payment;
    private readonly Label _own = new(Look.Value with { Size = 25 }) { Anchor = Anchor.TopRight, Position = new(0, -34), Wraps = false };
    private readonly Label _global = new(Look.Value with { Size = 25 }) { Anchor = Anchor.TopRight, Position = new(0, -80), Wraps = false };
    private readonly StageTime _time = new() { Anchor = Anchor.TopRight, Position = new(-30, -574) };
    private readonly Label _tip = new(Look.Strong with { Size = 22, Color = Look.Gold, Align = TextAlign.Centre })
    {
        Anchor = Anchor.TopEdge, Height = 64, Active = false,
    };
    private readonly MainButton _button;

    /// <summary>
    /// _payment and _button are assigned inside the expression, so the fields refer to the same
    /// widgets that are placed in the tree. ShowNode can then hide the whole payment block, with
    /// both balances, through _payment alone.
    /// </summary>
    internal BuyTechWindow() => Children =
    [
        StageWindow.MakePanel(
            new Image(new("icons/glow"))
            {
                Anchor = Anchor.Top, Position = new(0, 10), Size = new(300), Color = Look.Amber.Fade(0.35f), StopsPointer = false,
            },
            _thumbnail, _title, _effect, _story, _skills, _time, _tip,
            _payment = new Widget
            {
                Anchor = Anchor.BottomEdge, Margins = new(30, 0, 30, 20), Height = 144, Children =
                [
                    new Divider { Anchor = Anchor.TopEdge, Margins = new(0, -18, 0, 0), Height = 2 },
                    new Label(Texts.YouPayWith, Look.Caption) { Anchor = Anchor.TopLeft },
                    new Image(Icons.Get("tech-points"))
                    {
                        Anchor = Anchor.TopLeft, Position = new(-6, -28), Size = new(46), StopsPointer = false,
                    },
                    new Label(Texts.PointsOfTank, Look.Body with { Size = 22 }) { Anchor = Anchor.TopLeft, Position = new(48, -36) }, _own,
                    new Image(Icons.Get("global-tech-points"))
                    {
                        Anchor = Anchor.TopLeft, Position = new(-6, -74), Size = new(46), StopsPointer = false,
                    },
                    new Label(Texts.PointsForAll, Look.Body with { Size = 22 }) { Anchor = Anchor.TopLeft, Position = new(48, -82) },
                    _global,
                ],
            }),
        _button = new MainButton("") { Size = new(510, 160), Run = Press, Refused = Explain },
    ];

    private void ShowNode()
    {
        var skill = _techNode.Skill;
        (_thumbnail.Picture, _title.Text) = (skill?.ThumbnailTransparent ?? _techNode.Type?.Thumbnail, TechTreeUtils.GetTitle(_techNode));
        // $0 stands for the whole match, so the text is kept and only wrapped in colour: "+12%"
        // becomes "<color=#7BC043>+12%</color>". Bullets are joined first, one to a line.
        _effect.Text = skill == null ? "" : Gains().Replace(string.Join('\n', skill.DescriptionBullets), "<color=#7BC043>$0</color>");
        _story.Text = skill?.LoreDescription ?? "";
        _payment.Active = _currentState == TechTreeUtils.NodeState.Available;
        // An order is looked up only while research is in progress. The time is shown only if that
        // order has a delivery time, and the null-forgiving operators below depend on this check.
        var order = _currentState == TechTreeUtils.NodeState.InProgress ? TechTreeUtils.GetOrder(_techNode) : null;
        _time.Active = order is { DeliverTime: not null };
        if (_time.Active)
            _time.ShowLeft(
                Texts.ReadyIn, order!.DeliverTime!.Value, Store.GetOrderRemainingTimeVip(order), Store.GetOrderRemainingTimeNoVip(order));
        (_tip.Active, _tip.Text, _tip.Margins) =
            (_isTaught, skill == null ? Texts.TeachSteps : Texts.TeachSkill, new(36, skill == null ? 454 : 436, 36, 0));
        // The tip takes the story's place: for a skill it starts at 436, inside the story's area
        // from 420 to 512, so both must not be visible together.
        _story.Active = !_isTaught;
        // For a research step, lists the skills that it leads to.
        var leafs = skill == null
            ? _techNode.Leafs.OrderBy(leaf => leaf.Depth).Take(_isTaught ? 2 : _payment.Active || _time.Active ? 3 : 5).ToList()
            : [];
        // Nearest leafs come first, and the limit leaves room for what is shown below. Rows are 64
        // high with gaps of 8, so the two rows of the tutorial end at 304 + 136 = 440, just above
        // the tip at 454. A skill passes an empty list, which leaves no rows.
        _skills.Show(leafs, (row, leaf) =>
        {
            // Highlights the nearest leaf as the one to press in the tutorial. Reading leafs[0] is
            // valid here because this callback runs only for an existing leaf.
            row.IsChosen = _isTaught && leaf == leafs[0];
            // Both numbers are raised by one to count steps from one: an upgrade depth of 1
            // towards a leaf at depth 3 shows 2 and 4.
            var (reached, length) = (_tank.TechTreeState.UpgradeDepth(leaf) + 1, leaf.Depth + 1);
            (row.Title, row.Note, row.Icon) =
                (leaf.Skill!.Title, Texts.StepsOf.GetLocalized($"{reached}", $"{length}"), leaf.Type?.Thumbnail);
            // Assigned rather than added, so a row that is filled again leads only to its current
            // leaf.
            row.Clicked = () => Led(leaf);
        });
        // With a price of 500, 300 points on the tank and 400 global ones, this shows 300 and 200:
        // what would be spent, not what the player has.
        var (own, global) = Split(Price);
        (_own.Text, _global.Text) = ($"{own:N0}", $"{global:N0}");
    }

    private void ShowAction()
    {
        // A finished step without a skill has nothing to equip, and Press does nothing for it, so
        // the button is disabled. It is also disabled in every state while the tank isn't owned.
        _button.Interactable = IsOwned && (_currentState != TechTreeUtils.NodeState.Done || _techNode.Skill != null);
        // The order of the arms matters. The blocked case for a tank that isn't owned must precede
        // the general one, and the last two take the states not named above, such as Done, where
        // only a skill can be equipped.
        var (style, verb, note) = _currentState switch
        {
            TechTreeUtils.NodeState.Available => (MainButton.Amber, Texts.Research, ""),
            TechTreeUtils.NodeState.InProgress => (MainButton.Gold, Texts.FinishNow, ""),
            TechTreeUtils.NodeState.ReadyToClaim => (MainButton.Claim, Texts.Claim, ""),
            TechTreeUtils.NodeState.Equipped => (MainButton.Resting, Texts.TakeOut, Texts.InUse.GetLocalized()),
            TechTreeUtils.NodeState.Blocked when !IsOwned => (MainButton.Resting, Texts.Locked, Texts.NeedsTank.GetLocalized(_tank.Title)),
            TechTreeUtils.NodeState.Blocked => (MainButton.Resting, Texts.ShowTheWay, ""),
            _ when _techNode.Skill != null => (MainButton.Amber, Texts.Equip, ""),
            _ => (MainButton.Resting, Texts.Researched, ""),
        };
        (_button.Style, _button.Verb, _button.Note) = (style, verb, note);
        // Must follow the assignment above, which empties the note for this state. A price of 500
        // with 420 points in total then puts the missing 80 in the note; the button itself stays
        // enabled for an owned tank.
        if (_currentState == TechTreeUtils.NodeState.Available)
        {
            _button.ShowPrice(Store.Currency.TechPoints, Price);
            if (Price > _tank.TotalTechPoints)
                _button.Note = Texts.PointsMissing.GetLocalized($"{Price - _tank.TotalTechPoints:N0}");
        }
        else if (_currentState == TechTreeUtils.NodeState.InProgress)
        {
            // Remembers the cost on display, so that OnFrame can tell when it is out of date.
            _claimCost = ClaimCost;
            _button.ShowPrice(Store.Currency.Hard, _claimCost);
        }
    }

    /// <summary>Updates the price for finishing at once, which decreases over time.</summary>
    protected override void OnFrame()
    {
        // The state is tested first, so the cost is worked out only during research. ShowAction
        // stores the new cost, which ends the difference, so the button is updated once per change
        // and not in each frame.
        if (_currentState == TechTreeUtils.NodeState.InProgress && ClaimCost != _claimCost)
            ShowAction();
    }

    /// <summary>Matches the gain in a skill's description, such as "+6 %". A minus can be a price, as in "Health −30%".</summary>
    [GeneratedRegex(@"\+\d+\s?%")]
    private static partial Regex Gains();
}
