namespace Duskroll.Core.Managers;

/// <summary>The templates that code registers at start-up and others ask for by name.</summary>
public sealed class Templates
{
    private readonly Dictionary<string, Template> _byName = [];

    public Templates() => Register(App.Template);

    public void Register(Template template) => _byName[template.Name] = template;

    public Template? Find(string name) => _byName.GetValueOrDefault(name);
}
