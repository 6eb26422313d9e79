using System.Globalization;
using System.Net.NetworkInformation;
using System.Reflection;
using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>Information about the program and the computer, and access to services of the desktop.</summary>
public static class App
{
    private static readonly string[] _schemes = [Uri.UriSchemeHttps, Uri.UriSchemeHttp, Uri.UriSchemeMailto];

    private static volatile TaskCompletionSource? _frontRequest;

    public static string Version { get; } =
        Assembly.GetEntryAssembly()?.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion.Split('+')[0]
            ?? "1.0.0";

    public static string ProductName { get; set; } =
        Assembly.GetEntryAssembly()?.GetCustomAttribute<AssemblyProductAttribute>()?.Product ?? "Game";

    /// <summary>Identifier of the program for the operating system.</summary>
    public static string Id { get; set; } = $"org.{ProductName.ToLowerInvariant()}.game";

    /// <summary>Name of the sprite that is the program's icon on the desktop.</summary>
    public static string? Icon { get; set; }

    /// <summary>
    /// Model of the computer, as the manufacturer calls it. The computer's network name is not used, because it often contains the name of
    /// the owner.
    /// </summary>
    public static string DeviceModel { get; } = $"{ReadModel() ?? "Computer"} ({RuntimeInformation.OSArchitecture})";

    public static string OSDescription { get; } = RuntimeInformation.OSDescription;

    public static int MemoryMegabytes { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>Charge of the battery from 0 to 1. Always 1 without a battery.</summary>
    public static float Battery => Services.Battery;

    public static TimeSpan UtcOffset => Time.Device.GetLocalNow().Offset;

    public static bool NetworkReachable => NetworkInterface.GetIsNetworkAvailable();

    /// <summary>Language and country of the operating system, such as "pt-BR". Empty if the system names none.</summary>
    public static string Locale { get; internal set; } = CultureInfo.CurrentUICulture.Name;

    /// <summary>
    /// Folder of the program. On Windows, the prefix <c>\\?\</c> of long paths is removed, because files whose path contains a slash can't
    /// be found with it. .NET adds the prefix again where it is necessary.
    /// </summary>
    public static string Folder { get; } = AppContext.BaseDirectory.Replace(@"\\?\UNC\", @"\\").Replace(@"\\?\", "");

    /// <summary>Folder for all data that outlives the process.</summary>
    public static string PersistentFolder { get; set; } = Path.Combine(UserFolder.DataFolder, ProductName);

    /// <summary>Folder in which screenshots are saved for the player.</summary>
    public static string PicturesFolder => Path.Combine(Services.PicturesFolder ?? PersistentFolder, ProductName);

    /// <summary>Whether <see cref="PicturesFolder"/> lies in the folder where players keep all their pictures.</summary>
    public static bool HasPictures => Services.PicturesFolder != null;

    /// <summary>
    /// Folder for files that may be deleted at any time. This folder belongs to the player. In a folder that all users share, another user
    /// could place harmful files.
    /// </summary>
    public static string TemporaryFolder => Path.Combine(PersistentFolder, "temporary");

    /// <summary>
    /// Identifier of this device, which is the same on every start. It isn't stored in the preferences, so it stays when a save is deleted.
    /// </summary>
    public static string DeviceId => field ??= ReadDeviceId();

    public static string Clipboard { get => Services.Clipboard; set => Services.Clipboard = value; }

    internal static DesktopServices Services { get; set; } = new();

    /// <summary>Opens a web or mail address. Any other address is refused, because it could start a program.</summary>
    /// <param name="onFailed">Called if the system only finds out later that no program can open the address.</param>
    public static bool OpenAddress(string address, Action? onFailed = null)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && _schemes.Contains(uri.Scheme))
            return Services.Open(uri.AbsoluteUri, onFailed);
        Log.Warning($"Not a web or mail address: {address}");
        return false;
    }

    /// <summary>Shows a folder in the system's file manager. A file is refused, because opening it could start a program.</summary>
    /// <inheritdoc cref="OpenAddress"/>
    public static bool OpenFolder(string folder, Action? onFailed = null) =>
        Directory.Exists(folder) && Services.OpenFolder(Path.GetFullPath(folder), onFailed);

    /// <summary>
    /// Notifies a player who is using another program. The entry in the taskbar blinks, and on Linux, a notification of the desktop
    /// appears, too.
    /// </summary>
    public static void Notify(string title, string text) => Services.Notify(title, text);

    /// <summary>Removes the notifications that are still visible.</summary>
    public static void ClearNotifications() => Services.ClearNotifications();

    /// <summary>Requests that the window comes to the front. Works on any thread, even while the game is minimised.</summary>
    /// <returns>Task that ends when the game's thread has answered. If this thread is stuck, the task never ends.</returns>
    internal static Task BringToFront()
    {
        var call = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        return (Interlocked.CompareExchange(ref _frontRequest, call, null) ?? call).Task;
    }

    internal static void HandleBringToFront()
    {
        if (_frontRequest == null || Interlocked.Exchange(ref _frontRequest, null) is not { } call) return;
        Services.BringToFront();
        call.SetResult();
    }

    /// <summary>
    /// Asks the player before the window closes. Returns true if the window stays open for the answer. Not called when the desktop session
    /// ends.
    /// </summary>
    public static Func<bool>? AskBeforeClosing { get; set; }

    public static void Quit() => Loop.RequestQuit();

    /// <summary>Called when the player closes the window.</summary>
    internal static void Close()
    {
        if (AskBeforeClosing?.Invoke() != true) Quit();
        else if (Loop.IsPaused) BringToFront(); // restores a minimised window, because the player couldn't see the question in it
    }

    private static string? ReadModel()
    {
        const string linux = "/sys/devices/virtual/dmi/id/product_name";
        const string windows = @"HKEY_LOCAL_MACHINE\HARDWARE\DESCRIPTION\System\BIOS";
        try
        {
            var model = OperatingSystem.IsWindows() ? Microsoft.Win32.Registry.GetValue(windows, "SystemProductName", null) as string
                : File.Exists(linux) ? File.ReadAllText(linux).Trim() : null;
            return string.IsNullOrWhiteSpace(model) ? null : model;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or System.Security.SecurityException)
        {
            return null;
        }
    }

    internal static string ReadDeviceId()
    {
        var file = Path.Combine(PersistentFolder, "device");
        try
        {
            if (File.Exists(file) && Guid.TryParse(File.ReadAllText(file), out var known)) return known.ToString();
            var made = Guid.NewGuid().ToString();
            Directory.CreateDirectory(PersistentFolder);
            File.WriteAllText(file, made);
            return made;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The device id can't be read or stored, so this run uses a new one: {exception.Message}");
            return Guid.NewGuid().ToString();
        }
    }
}
