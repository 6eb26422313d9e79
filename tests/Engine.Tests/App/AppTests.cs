/*
 * These tests check how App opens addresses and folders on the desktop and how it keeps a device
 * id. App holds its services and its persistent folder in static members, so the class remembers
 * both before each test and Dispose puts them back. Most tests swap in FakeDesktop, which only
 * records requests. The test of failing openers uses the real SdlServices with a script in place
 * of the system's opener.
 */
using System.Runtime.Versioning;

namespace Fernhallow.Engine.Tests;

public sealed class AppTests : IDisposable
{
    private sealed class FakeDesktop : DesktopServices
    {
        internal string? Opened { get; private set; }

        internal override bool Open(string address, Action? failed = null)
        {
            Opened = address;
            return true;
        }

        /// <summary>
        /// Folders are recorded in Opened as well, so one property shows whether anything at all
        /// has reached the desktop.
        /// </summary>
        internal override bool OpenFolder(string folder, Action? failed = null) => Open(folder);
    }

    private readonly DesktopServices _before = App.Services;
    private readonly string _folderBefore = App.PersistentFolder;

    public void Dispose() => (App.Services, App.PersistentFolder) = (_before, _folderBefore);

    /// <summary>
    /// Only http, https and mailto pass, in upper or lower case. An address without a scheme is
    /// refused, even if it looks like a web address.
    /// </summary>
    [Theory]
    [InlineData("https://example.org/terms?a=1#top", true)]
    [InlineData("HTTP://example.org", true)]
    [InlineData("mailto:someone@example.org?subject=Hello%20there", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("/usr/bin/env", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("ms-settings:", false)]
    [InlineData("example.org", false)]
    [InlineData("", false)]
    public void Only_web_and_mail_addresses_are_opened(string address, bool opens)
    {
        using var game = new HeadlessGame();
        var services = new FakeDesktop();
        App.Services = services;
        Assert.Equal(opens, App.OpenAddress(address));
        Assert.Equal(opens, services.Opened != null);
        // A refusal must leave exactly one warning in the log, and an opened address none.
        Assert.Equal(opens ? 0 : 1, game.Lines.Count(l => l.Level == LogLevel.Warning));
    }

    [Fact]
    public void A_folder_with_special_characters_is_opened_but_never_a_file()
    {
        var services = new FakeDesktop();
        App.Services = services;
        var folder = Directory.CreateTempSubdirectory("Jörg & Zoë ").FullName;
        var file = Path.Combine(folder, "program.exe");
        File.WriteAllText(file, "");
        // The file is tried first, while Opened is still null, so the next check proves that the
        // request never got to the desktop.
        Assert.False(App.OpenFolder(file));
        Assert.Null(services.Opened);
        Assert.True(App.OpenFolder(folder));
        Assert.Equal(folder, services.Opened);
        Directory.Delete(folder, recursive: true);
    }

    [Theory(Skip = "Other systems open addresses by themselves.", SkipUnless = nameof(TestPlatform.IsLinux),
    SkipType = typeof(TestPlatform))]
    [InlineData(0, true)]
    [InlineData(3, true)]
    [InlineData(3, false)]
    [UnsupportedOSPlatform("windows")]
    public void The_game_reports_that_an_address_could_not_be_opened(int exitCode, bool hasOpener)
    {
        using var game = new HeadlessGame();
        var (path, tools) = (Environment.GetEnvironmentVariable("PATH"), Directory.CreateTempSubdirectory("tools").FullName);
        var (opener, request) = (Path.Combine(tools, "xdg-open"), Path.Combine(tools, "asked"));
        if (hasOpener)
        {
            // The script writes the address to another name and then renames the file, so once
            // "asked" exists, its text is complete. It calls mv by its full path because PATH
            // leads only to the folder of this test.
            File.WriteAllText(opener, $"#!/bin/sh\necho \"$1\" >{request}.new\n/bin/mv {request}.new {request}\nexit {exitCode}\n");
            File.SetUnixFileMode(opener, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        }
        // With this folder alone in PATH, an opener that is installed on the computer can't be
        // found, and the case without an opener really has none.
        Environment.SetEnvironmentVariable("PATH", tools);
        App.Services = new SdlServices();
        var hasFailed = false;
        // A missing opener is reported by the return value, and the callback stays silent. With an
        // opener the result is true even if it fails later, since its exit code isn't known yet.
        Assert.Equal(hasOpener, App.OpenAddress("https://example.org/a b", () => hasFailed = true));
        Environment.SetEnvironmentVariable("PATH", path);
        if (hasOpener) Assert.True(SpinWait.SpinUntil(() => File.Exists(request), 20_000));
        // The space has been escaped as %20 on the way to the opener.
        if (hasOpener) Assert.Equal("https://example.org/a%20b\n", File.ReadAllText(request));
        var isFailureExpected = hasOpener && exitCode != 0;
        // The game is stepped while waiting, so that the callback gets its chance to run. A
        // failure may take up to 20 seconds to arrive; where none is expected, 300 milliseconds
        // must pass without one.
        Assert.Equal(isFailureExpected, SpinWait.SpinUntil(
            () =>
            {
                game.Step();
                return hasFailed;
            }, isFailureExpected ? 20_000 : 300));
        Directory.Delete(tools, recursive: true);
    }

    [Fact]
    public void The_device_keeps_its_id_when_all_preferences_are_deleted()
    {
        var folder = App.PersistentFolder = Directory.CreateTempSubdirectory("device").FullName;
        var first = App.ReadDeviceId();
        Preferences.Open(folder);
        Preferences.Set("a", 1);
        Preferences.DeleteAll();
        Preferences.Close();
        Assert.Equal(first, App.ReadDeviceId());
        Assert.True(Guid.TryParse(first, out _));

        // Text that is no valid id is replaced by a new id, which must also be stored, as the
        // second read returns it again.
        File.WriteAllText(Path.Combine(folder, "device"), "torn");
        var second = App.ReadDeviceId();
        Assert.NotEqual(first, second);
        Assert.Equal(second, App.ReadDeviceId());
        Directory.Delete(folder, recursive: true);
    }
}
