/*
 * Shows another game with its icon, name and gold reward, in a tall or a flat layout. The owner
 * picks the layout through IsFlat and calls Show, which fills in the data and makes the panel
 * visible. A press on the button runs GoTo, which opens the page, reports the visit and, after the
 * answer, swaps the button for the thanks.
 */
using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Services;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry;

/// <summary>Advertises another game when there is no other offer. Visiting its page is rewarded with gold once.</summary>
public sealed class PellixPanel : Panel
{
    private static readonly Picture _defaultImage = new("logo");

    private readonly Image _image = new(_defaultImage) { Anchor = Anchor.Fill, Margins = new(8), StopsPointer = false };
    private readonly Label _appName = new(Look.Strong with { Weight = 700 })
    {
        // The name comes from the controller's data, so it is shown without reading markup in it.
        Anchor = Anchor.TopEdge, Margins = new(108, 4, 8, 0), Height = 34, HasMarkup = false, Wraps = false,
    };
    private readonly Label _rewardNum = new(Look.Value with { Color = Look.Gold })
    {
        Anchor = Anchor.TopLeft, Position = new(146, -42), Wraps = false,
    };
    private readonly Label _thanks = new(Texts.ThanksForLook, Look.Strong with { Size = 22, Color = Look.Good })
    {
        Align = Anchor.Centre, Active = false,
    };
    private readonly Image _gold = new(Icons.Get("gold"))
    {
        Anchor = Anchor.TopLeft, Position = new(108, -44), Size = new(32), StopsPointer = false,
    };
    private readonly SmallButton _button = new(Texts.HaveALook, Look.Quiet);
    private readonly Label _caption = new(Texts.OtherGame, Look.Caption)
    {
        Anchor = Anchor.TopEdge, Margins = new(24, 16, 16, 0), Height = 26, Wraps = false,
    };
    private readonly Widget _game;

    public PellixPanel() : base(BattleResultPack.Frame with { BorderColor = Look.Line })
    {
        Active = false;
        Children =
        [
            _caption,
            _game = new Widget
            {
                Size = new(344, 88),
                Children =
                [
                    new Panel(Look.Field) { Anchor = Anchor.TopLeft, Size = new(88), Children = [_image] },
                    _appName, _gold, _rewardNum,
                ],
            },
            _button, _thanks,
        ];
        _button.Run = GoTo;
        // Comes last because the setter places _game, which exists only once the children are
        // built. Without it the panel would have no layout until the owner sets one.
        IsFlat = false;
    }

    /// <summary>Whether the panel is low, to leave room for something below it.</summary>
    public bool IsFlat
    {
        set
        {
            (Size, _caption.Active) = (value ? new(610, 116) : new(360, 232), !value);
            (_game.Anchor, _game.Position) = (Anchor.TopLeft, new(value ? 14 : 24, value ? -14 : -50));
            // Both get the same place and size, since the thanks replace the button.
            foreach (var below in (Widget[])[_button, _thanks])
                (below.Anchor, below.Position, below.Size) =
                    (value ? Anchor.Right : Anchor.Bottom, value ? new(-20, 0) : new(0, 22), new(value ? 220 : 312, 64));
        }
    }

    public void Show()
    {
        // The icon may be missing, and the default picture then stands in. The data may not:
        // GetData is read without a check, so call this only when the controller has a game to
        // offer.
        _image.Picture = App.PellixController.GetIcon() ?? _defaultImage;
        (_appName.Text, _rewardNum.Text) = (App.PellixController.GetData()!.name, $"+{App.UserProfileData.PellixRewardHard}");
        (_button.Active, _thanks.Active, Active) = (true, false, true);
    }

    /// <summary>Opens the page, then has the server grant the gold, also when the results are closed meanwhile.</summary>
    private IEnumerator GoTo()
    {
        // Read once before the wait, so the visit is reported with the same address that was
        // opened and the reward that applied at the press.
        var (url, reward) = (App.PellixController.GetData()!.url, App.UserProfileData.PellixRewardHard);
        // Throws before anything is reported, so a page that didn't open earns no gold and the
        // button stays for another try.
        if (!App.PellixController.GotoUrl(url))
            throw new RefusedException(Texts.NoBrowser);
        // The panel can be destroyed during this wait, hence the check for its existence before
        // its widgets are touched again.
        var answer = App.ReportVisit(url, reward);
        yield return answer;
        answer.Demand();
        if (!this.Exists())
            yield break;
        // The gold flies only after the answer has passed. Hiding the button then prevents a
        // second visit until Show is called again.
        FlyingGain.Show(_gold, _gold.Picture!);
        (_button.Active, _thanks.Active) = (false, true);
    }
}
