namespace Duskroll.Data;

/// <summary>The text of a JSON object that came from the server and is written over a living record by stored member name.</summary>
public sealed class SimpleJsonOverride(string content)
{
    public string content = content;

    public SimpleJsonOverride()
        : this("{}")
    {
    }

    /// <summary>Members that the object doesn't name keep their values; keys that name no member are ignored.</summary>
    public void Overwrite(object target) => Host.Current.Get<Records>().Overwrite(target, content);

    public override string ToString() => content;
}
