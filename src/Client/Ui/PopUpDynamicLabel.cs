using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>A text that is updated in each frame, such as a countdown.</summary>
public sealed class PopUpDynamicLabel(Func<string> getContent) : PopUpLabel
{
    private readonly Func<string> _getContent = getContent;

    public override void Start(Label text) => text.Text = _getContent();

    public override void Update(Label text) => text.Text = _getContent();
}
