using Duskroll.Engine.Serialization;

namespace Duskroll.Services.Modules;

/// <summary>Settings of a module, loaded from the file with its class name in the content folder "settings".</summary>
public abstract class ModuleData
{
    /// <summary>The part that a remote configuration could change.</summary>
    public virtual object? ConfigObject => null;

    /// <summary>Returns a module's settings; null when there is no file.</summary>
    public static T? Load<T>() where T : ModuleData, new() => Host.Current.Get<Loaded<T>>().Data;

    private sealed class Loaded<T> where T : ModuleData, new()
    {
        public T? Data { get; } = Read();

        private static T? Read()
        {
            if (ContentFolder.Find("settings") is not { } folder
                || Path.Combine(folder, $"{typeof(T).Name}.json") is var path && !File.Exists(path))
                return null;
            try
            {
                return Json.Read<T>(File.ReadAllText(path));
            }
            catch (Exception e) when (e is System.Text.Json.JsonException or IOException or UnauthorizedAccessException)
            {
                Log.Error($"Reading the settings {typeof(T).Name} failed: {e.Message}");
                return null;
            }
        }
    }
}
