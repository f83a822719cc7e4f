/*
 * Reads the command line and opens, lists, photographs, films or checks pages. Main answers --help
 * and --list without a window and passes the rest to Run. Run first takes out options with their
 * values, then the switches, so that only the page's name and a file or folder are left, in this
 * order. Work on several pages goes through Use, and a single page is handled in Run itself. The
 * exit code is 1 if no page matches or a DesktopException ends the work.
 */
using System.Globalization;
using Duskroll.Desktop.Native;
using Duskroll.Engine.Drawing;

namespace Duskroll.Gallery;

/// <summary>Opens the gallery, or saves what its pages show.</summary>
internal static class Program
{
    private const string Usage = """
        gallery                                             opens the first page; the arrow keys switch pages
        gallery NAME                                        opens a page
        gallery --list                                      lists all pages
        gallery --shot NAME FILE [--size WxH]               saves a screenshot of a page
        gallery --shots PART FOLDER [--size WxH]            saves a screenshot of each page whose name contains PART
        gallery --film NAME FOLDER [--every 2] [--for 60]   saves a screenshot every few seconds
        gallery --tight [PART]                              lists texts that don't fit or are covered, on all pages or some
        gallery … --quality 0-3                             sets the quality level
        gallery … --language de                             sets the language
        """;

    private static int Main(string[] args)
    {
        // Matches only as the first argument, whatever follows it.
        if (args is ["--help", ..])
        {
            Console.WriteLine(Usage);
            return 0;
        }
        if (args is ["--list", ..])
        {
            foreach (var page in Pages.All)
                Console.WriteLine(page.Name);
            return 0;
        }
        try
        {
            // Run gets a list of its own, because it removes the arguments it has dealt with.
            return Run([.. args]);
        }
        catch (DesktopException e)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }

    private static int Run(List<string> args)
    {
        // "800x600" becomes 800 and 600; without the option the window has 1280 by 720 pixels.
        var size = TakeOption(args, "--size")?.Split('x').Select(int.Parse).ToArray() ?? [1280, 720];
        var quality = int.Parse(TakeOption(args, "--quality") ?? "2");
        var (every, length) = (Seconds("--every", 2), Seconds("--for", 60));
        var language = TakeOption(args, "--language");
        if (args.Remove("--tight"))
            return Use(args.ElementAtOrDefault(0) ?? "", pages => FindTight(pages, language));
        if (args.Remove("--shots"))
            return Use(args[0], pages => ShootAll(pages, args[1], size, quality, language));
        // Both switches are removed, wherever they stand, before the name is read: otherwise a
        // switch could be taken for the page.
        var (isShot, isFilm) = (args.Remove("--shot"), args.Remove("--film"));
        var name = args.ElementAtOrDefault(0);
        // No name means the first page. A picture or film needs two arguments, the page and the
        // target.
        if ((name == null ? Pages.All.FirstOrDefault() : Pages.Find(name)) is not { } page || ((isShot || isFilm) && args.Count < 2))
        {
            Console.Error.WriteLine(name == null ? "The gallery has no pages, or a picture needs a page and a file." : NoPage(name));
            return 1;
        }
        using var window = new NativeWindow("Duskroll gallery", size[0], size[1]);
        // Declared after the window it uses, and therefore disposed before it.
        using var show = new Show(window) { Quality = quality, Language = language };
        if (isFilm)
        {
            Directory.CreateDirectory(args[1]);
            // Files are named after their time in seconds, counted from the first interval: every
            // 2 gives 002.0.png, 004.0.png and so on. The leading zeros keep them in order by
            // name, and the invariant culture keeps the point.
            foreach (var (number, picture) in show.Film(page, every, length).Index())
                File.WriteAllBytes(
                    Path.Combine(args[1], string.Create(CultureInfo.InvariantCulture, $"{(number + 1) * every:000.0}.png")),
                    PictureFile.WritePng(picture));
        }
        else if (isShot)
            File.WriteAllBytes(args[1], PictureFile.WritePng(show.Take(page)));
        else
            show.Browse(page);
        return 0;

        // Reads "0.5" with a point, whatever the system's language.
        float Seconds(string option, float usual) =>
            TakeOption(args, option) is { } told ? float.Parse(told, CultureInfo.InvariantCulture) : usual;
    }

    /// <summary>Does something with the pages of this name, and returns the exit code. No page isn't a success.</summary>
    private static int Use(string part, Action<IReadOnlyList<GalleryPage>> work)
    {
        var pages = Pages.FindAll(part);
        if (pages.Count == 0)
        {
            Console.Error.WriteLine(NoPage(part));
            return 1;
        }
        work(pages);
        return 0;
    }

    private static string NoPage(string name) => $"There is no page '{name}'; --list names them all.";

    /// <summary>
    /// One window serves all pages, so they share size, quality and language. Slashes in names
    /// become dashes, as they would mean subfolders: models/tanks is saved as models-tanks.png.
    /// </summary>
    private static void ShootAll(IReadOnlyList<GalleryPage> pages, string folder, int[] size, int quality, string? language)
    {
        Directory.CreateDirectory(folder);
        using var window = new NativeWindow("Duskroll gallery", size[0], size[1]);
        using var show = new Show(window) { Quality = quality, Language = language };
        foreach (var page in pages)
            File.WriteAllBytes(Path.Combine(folder, page.Name.Replace('/', '-') + ".png"), PictureFile.WritePng(show.Take(page)));
    }

    private static void FindTight(IReadOnlyList<GalleryPage> pages, string? language)
    {
        foreach (var page in pages)
        {
            // Without a language, null leaves the choice to Fitting.
            foreach (var text in Fitting.FindTight(page, language == null ? null : [language]))
                Console.WriteLine($"{page.Name}: {text}");
        }
    }

    /// <summary>
    /// Takes the first option of this name out of the list with its value: from "tanks --size
    /// 800x600" it returns "800x600" and leaves "tanks". Null if the option is missing or nothing
    /// follows it.
    /// </summary>
    private static string? TakeOption(List<string> args, string name)
    {
        var at = args.IndexOf(name);
        if (at < 0 || at + 1 >= args.Count)
            return null;
        var value = args[at + 1];
        args.RemoveRange(at, 2);
        return value;
    }
}
