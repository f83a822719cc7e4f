namespace Duskroll.Data;

/// <summary>JSON from the server that overrides a record's fields.</summary>
public sealed class SimpleJsonOverride(string content)
{
    public string content = content;

    public SimpleJsonOverride()
        : this("{}")
    {
    }

    /// <summary>Overwrites the given object. Missing fields keep their value; unknown ones are ignored.</summary>
    public void Overwrite(object target) => Host.Current.Get<Records>().Overwrite(target, content);

    public override string ToString() => content;
}
