namespace Fernhallow.Tests;

/// <summary>
/// Simulates two devices that share two accounts over an unreliable connection. Each runs the complete game in its own process and may be
/// killed at any time. Each device must always have a village that its player has made or chosen.
/// </summary>
internal sealed class KilledDevices : IDisposable
{
    private readonly string _root = Directory.CreateTempSubdirectory("two-devices-").FullName;
    private readonly CloudService _cloud;
    private readonly Random _dice;
    private readonly Device[] _devices;
    private readonly Dictionary<string, string> _coins = [];
    private DateTime _clock = new(2026, 5, 1, 8, 0, 0);
    private int _villageCount;

    internal KilledDevices(int seed)
    {
        _dice = new Random(seed);
        _cloud = new CloudService(Path.Combine(_root, "service"));
        _devices = [new Device("mill", _root), new Device("pond", _root)];
        foreach (var device in _devices) _cloud.Connect(device.Folder);
    }

    /// <summary>How often each command was executed, failed or was killed.</summary>
    internal SortedDictionary<string, int> ActionCounts { get; } = new(StringComparer.Ordinal);

    public void Dispose()
    {
        foreach (var device in _devices) device.Game?.Dispose();
        _cloud.Dispose();
        Directory.Delete(_root, recursive: true);
    }

    /// <returns>The first error, or null.</returns>
    internal string? Play(int steps)
    {
        foreach (var (device, email) in _devices.Zip((string[])["robin@fernhallow.example", "wren@fernhallow.example"]))
        {
            if ((Execute(device, $"play {device.Name}")
                ?? Execute(device, $"register {email}")) is { } error) return $"at the start: {error}";
        }
        for (var step = 1; step <= steps; step++)
        {
            if (Step(_devices[_dice.Next(2)]) is { } error) return $"step {step} of {steps}: {error}";
        }
        return null;
    }

    private string? Step(Device device)
    {
        if (Start(device) is { } error) return error;
        _cloud.Line = _dice.Next(5) == 0 ? CloudService.UnreliableReplies(_dice) : CloudService.OkReply;
        var command = Choose(device);
        if (_dice.Next(4) > 0) return Execute(device, command);
        Count("killed during " + command.Split(' ')[0]);
        var offered = device.Game!.LastState.Offered;
        device.Game.KillDuring(command, _dice.Next(3) == 0 ? 0 : _dice.Next(400));
        device.Game = null;
        device.PossibleVillages = [.. device.PossibleVillages, .. ExpectedVillages(command, offered)];
        return null;
    }

    private string Choose(Device device)
    {
        var number = _dice.Next(100);
        if (device.Game!.LastState.Offered != null && number < 70) return number < 35 ? "keep-here" : "keep-there";
        if (number < 35) return $"play {device.Name} {++_villageCount}";
        if (device.Game.LastState.User.Length > 0 && number < 80) return number < 60 ? "send" : "leave";
        return "enter " + (_dice.Next(2) == 0 ? "robin@fernhallow.example" : "wren@fernhallow.example");
    }

    private string? Execute(Device device, string command)
    {
        if (Start(device) is { } error) return error;
        var before = device.Game!.LastState;
        var copies = _cloud.Accounts.Versions(before.User);
        var after = device.Game.Execute(command);
        Count(command.Split(' ')[0] + (after.HasWorked ? "" : " failed"));
        if (after.HasWorked && ExpectedVillages(command, before.Offered) is [var outcome]) device.PossibleVillages = [outcome];
        return CheckVillage(device, command) ?? (command == "send" && after.HasWorked ? CheckCopies(copies, after) : null);
    }

    /// <summary>
    /// Returns the name of the village after a successful command, or an empty array if the command doesn't change the village.
    /// </summary>
    private static string[] ExpectedVillages(string command, GameProcess.Village? offered) =>
        command.StartsWith("play ", StringComparison.Ordinal) ? [command["play ".Length..]] : command == "keep-there" ? [offered!.Name]
        : [];

    private string? Start(Device device)
    {
        if (device.Game != null) return null;
        device.Game = new GameProcess(device.Folder, _clock += TimeSpan.FromMinutes(20));
        return CheckVillage(device, "a start");
    }

    /// <summary>
    /// Checks that the device has one of the possible villages, and that its name and coins belong together. Otherwise parts of two
    /// villages were mixed.
    /// </summary>
    /// <param name="when">What the device did last, for the error.</param>
    private string? CheckVillage(Device device, string when)
    {
        var present = device.Game!.LastState;
        if (present.Error != null) return $"{device.Name} logs an error after {when}: {present.Error}";
        var (name, coins) = present.Village;
        if (!device.PossibleVillages.Contains(name))
            return $"{device.Name} has \"{name}\" after {when} instead of \"{string.Join("\" or \"", device.PossibleVillages)}\"";
        device.PossibleVillages = [name];
        if (_coins.TryAdd(name, coins) || _coins[name] == coins) return null;
        return $"{device.Name} has {coins} coins after {when}, but \"{name}\" had {_coins[name]}";
    }

    private string? CheckCopies(IReadOnlyList<string> before, GameProcess.State sent)
    {
        var after = _cloud.Accounts.Versions(sent.User);
        if (CloudService.VillageIn(after[0]) != (sent.Village.Name, sent.Village.Coins)) return $"the copy isn't \"{sent.Village.Name}\"";
        return before.Count == 0 || after.Contains(before[0]) ? null : "the previous copy is missing";
    }

    private void Count(string action) => ActionCounts[action] = ActionCounts.GetValueOrDefault(action) + 1;

    private sealed class Device(string name, string root)
    {
        internal string Name => name;
        internal string Folder { get; } = Directory.CreateDirectory(Path.Combine(root, name)).FullName;

        /// <summary>The running game; null while the device is off.</summary>
        internal GameProcess? Game { get; set; }

        /// <summary>Names of the villages that the device may have. After a kill there can be several. A new village has no name.</summary>
        internal string[] PossibleVillages { get; set; } = [""];
    }
}
