/*
 * Keeps templates by name for AutoLoadSingleton, which looks them up by full type name;
 * registering a name again replaces its template.
 */
namespace Duskroll.Core.Managers;

/// <summary>Registry of object templates by name.</summary>
public sealed class Templates
{
    private readonly Dictionary<string, Template> _byName = [];

    public Templates() => Register(App.Template);

    public void Register(Template template) => _byName[template.Name] = template;

    public Template? Find(string name) => _byName.GetValueOrDefault(name);
}
