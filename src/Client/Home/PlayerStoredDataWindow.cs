using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>Shows the data that the server stores about the player, as it sends it.</summary>
public sealed class PlayerStoredDataWindow : Window
{
    private Label _content = null!;

    public void Setup(string content) => _content.Text = content;

    protected override void Build() =>
        Children =
        [
            new WindowFrame(
                this, Texts.MyData, _content = new Label(Look.Small with { Color = Look.Ink }) { HasMarkup = false }) { Width = 1200 },
        ];
}
