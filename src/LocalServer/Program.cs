using Duskroll.Core;
using Duskroll.Data;
using Duskroll.LocalServer.Content;

namespace Duskroll.LocalServer;

internal static class Program
{
    /// Packs the content into the folder that is named, by default content/ beside the program.
    private static int Main(string[] arguments)
    {
        var output = arguments is ["build", var folder] ? folder : Path.Combine(AppContext.BaseDirectory, "bundles");
        using var host = new Host();
        var content = Path.GetDirectoryName(ContentFolder.Find("data"))!;
        var build = new ContentBuild(content, output);
        var id = build.Run(GameContent.Plan(new GameData(), content));
        Log.Info($"{build.Packed.Count} bundles packed into {output}; {id}");
        return 0;
    }
}
