using System.Diagnostics;
using Duskroll.Core;

namespace Duskroll.Desktop.Tests;

/// <summary>Output of the two shell commands on machines that lack something. System programs are replaced by scripts of the same
/// name.</summary>
public sealed class CommandTests : IDisposable
{
    private static readonly string _tools = Path.Combine(ContentFolder.Find("")!, "..", "tools");

    private readonly string _folder = Directory.CreateTempSubdirectory("duskroll").FullName;

    public CommandTests()
    {
        Play("dotnet", """
            [ "$1" = --list-sdks ] && echo "10.0.100 [/home/me/.dotnet/sdk]"
            [ "$1 $2" = "nuget list" ] && echo "E http://127.0.0.1:1/index.json"
            [ "$1 $2" != "nuget config" ]
            """);
        // The only libXi is the 32-bit one.
        Play("ldconfig", """
            for name in icuuc.so.72 ssl.so.3 X11.so.6 Xext.so.6 Xcursor.so.1 Xfixes.so.3 Xrandr.so.2 Xss.so.1 dbus-1.so.3 GL.so.1 EGL.so.1 \
                GLX_mesa.so.0 pulse.so.0 asound.so.2 fontconfig.so.1; do echo "lib$name (libc6,x86-64) => /lib/lib$name"; done
            echo "libXi.so.6 (libc6) => /lib32/libXi.so.6"
            """);
        Play("find", "printf '/%s\n' DejaVuSans.ttf NotoSansArabic-Regular.ttf NotoSansCJK-Regular.ttc ca-certificates.crt");
        Play("id", "echo 1000");
        Play("sudo", "exit 1");
        Play("apt-get", "exit 1");
        Play("apt-cache", """for name in libxi-dev libxi6t64 xauth xinput xvfb; do [[ $name =~ $3 ]] && echo "$name - $name"; done""");
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void WhoHasNoSdkReadsWhereItIs()
    {
        Play("dotnet", """echo "8.0.100 [/usr/share/dotnet/sdk]" """);
        Assert.Contains("https://", Run("echo It goes on"), StringComparison.Ordinal);
        Assert.DoesNotContain("goes on", Run("echo It goes on"), StringComparison.Ordinal);
    }

    /// <summary>The packages are found on releases where they have another name, too. The game is still started, with the SDK that was
    /// found.</summary>
    [Fact]
    public void WhoMayNotInstallReadsWhatToType() => Assert.EndsWith(
        "\n    sudo apt-get update && sudo apt-get install libxi6t64\n/home/me/.dotnet\n", Run("echo $DOTNET_ROOT"),
        StringComparison.Ordinal);

    /// <summary>The tests need more packages than the game; one command installs all of them.</summary>
    [Fact]
    public void WhoRunsTheTestsReadsItOnce()
    {
        var told = Run("with_display echo done", "opens_windows=yes");
        Assert.Contains("\n    sudo apt-get update && sudo apt-get install libxi6t64 xauth xvfb\n", told, StringComparison.Ordinal);
        Assert.Equal(2, told.Split("apt-get install").Length);
    }

    /// <summary>Works offline if all packages are cached. Otherwise the reason is printed once, not for each package.</summary>
    [Fact]
    public void WhoHasNoNetworkIsToldSo()
    {
        const string Build =
            "see_to_building; echo \"Game.csproj : error NU1101: Unable to find package $1\" >log; tell_missing_network log";
        Assert.Contains("there is no network", Run($"set -- MQTTnet; {Build}"), StringComparison.Ordinal);
        Assert.DoesNotContain("network", Run($"set -- microsoft.netcore.app.crossgen2; {Build}"), StringComparison.Ordinal);
        Play("dotnet", """[ "$1" = --list-sdks ] && echo "10.0.100 [/dotnet/sdk]"; [ "$1 $2" = "nuget list" ] && echo "E /packages" """);
        Assert.DoesNotContain("network", Run($"set -- MQTTnet; {Build}"), StringComparison.Ordinal);
    }

    /// <summary>Tests that are skipped for lack of a display are no failure; a run that ends early is.</summary>
    [Theory]
    [InlineData("Skipped! - Failed:     0, Passed:     0, Skipped:     1, Total:     1", 0, "6 passed, 0 failed")]
    [InlineData("Failed!  - Failed:     1, Passed:     1, Skipped:     0, Total:     2", 1, "7 passed, 1 failed")]
    [InlineData("Aborted! - Failed:     0, Passed:     1, Skipped:     0, Total:     1", 1, "7 passed, 1 failed")]
    [InlineData("No test matches the given testcase filter", 0, "6 passed, 1 failed")]
    public void TheLastLineCountsTheTests(string pages, int status, string result)
    {
        Play("nproc", "echo 1");
        Play("dotnet", $$"""
            [ "$1" = --list-sdks ] && echo "10.0.100 [/dotnet/sdk]"
            [ "$1" = test ] || exit 0
            [[ $* == *Name~Shows* ]] || { echo "Passed!  - Failed:     0, Passed:     2, Skipped:     0, Total:     2"; exit; }
            echo "{{pages}}"
            exit {{status}}
            """);
        Assert.EndsWith($"\n{result}\n", Run("\"$tools/test.sh\""), StringComparison.Ordinal);
    }

    /// <summary>Publishes an empty program by the real SDK, since an apostrophe in a path ends some of its lists.</summary>
    [Fact]
    public void TheGameIsBuiltInAnyFolder()
    {
        File.Delete(Path.Combine(_folder, "dotnet"));
        var clone = Directory.CreateDirectory(Path.Combine(_folder, "Zoë's games")).FullName;
        foreach (var file in (string[])["play", "tools/prepare.sh", "tools/tell.sh"])
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(clone, file))!);
            File.Copy(Path.Combine(_tools, "..", file), Path.Combine(clone, file));
        }
        Directory.CreateDirectory(Path.Combine(clone, "src", "Desktop"));
        File.WriteAllText(Path.Combine(clone, "src", "Desktop", "Desktop.csproj"), """
            <Project>
              <Target Name="Publish">
                <ItemGroup><Program Include="Duskroll;Other" /></ItemGroup>
                <Copy SourceFiles="@(Program)" DestinationFiles="@(Program->'$(PublishDir)%(Identity)')" />
              </Target>
            </Project>
            """);
        Play("Zoë's games/src/Desktop/Duskroll", "echo The game runs");
        Play("Zoë's games/src/Desktop/Other", "");
        Assert.EndsWith("\nThe game runs\n", Run("\"Zoë's games/play\""), StringComparison.Ordinal);
    }

    private void Play(string program, string script)
    {
        var path = Path.Combine(_folder, program);
        File.WriteAllText(path, $"#!/usr/bin/env bash\n{script}\n");
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserExecute | UnixFileMode.UserWrite);
    }

    /// <summary>Returns what is printed while the machine is prepared, and by the given commands after that.</summary>
    private string Run(string commands, string given = "")
    {
        var start = new ProcessStartInfo("bash", ["-c", $"exec 2>&1; set -uo pipefail; {given} . \"$tools/prepare.sh\"; {commands}"])
        {
            WorkingDirectory = _folder, RedirectStandardOutput = true,
        };
        start.Environment["PATH"] = $"{_folder}:{start.Environment["PATH"]}";
        start.Environment["tools"] = _tools;
        foreach (var name in start.Environment.Keys.Where(static name => name.EndsWith("_proxy", StringComparison.OrdinalIgnoreCase)
            || name is "WAYLAND_DISPLAY" or "RestoreSources").ToList())
            start.Environment.Remove(name);
        using var process = Process.Start(start)!;
        return process.StandardOutput.ReadToEnd();
    }
}
