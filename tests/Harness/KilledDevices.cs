namespace Fernhallow.Tests;

/// <summary>
/// Two devices share two accounts over a bad line, each with the whole game in a process of its own, and are killed in the middle of
/// anything. No village may ever be another one than its player has made or chosen.
/// </summary>
internal sealed class KilledDevices : IDisposable
{
    private readonly string _root = Directory.CreateTempSubdirectory("two-devices-").FullName;
    private readonly CloudService _cloud;
    private readonly Random _dice;
    private readonly Device[] _devices;
    private readonly Dictionary<string, string> _coins = [];
    private DateTime _now = new(2026, 5, 1, 8, 0, 0);
    private int _played;

    internal KilledDevices(int seed)
    {
        _dice = new Random(seed);
        _cloud = new CloudService(Path.Combine(_root, "service"));
        _devices = [new Device("mill", _root), new Device("pond", _root)];
        foreach (var device in _devices) _cloud.Connect(device.Folder);
    }

    /// <summary>What was done how often.</summary>
    internal SortedDictionary<string, int> Done { get; } = new(StringComparer.Ordinal);

    public void Dispose()
    {
        foreach (var device in _devices) device.Game?.Dispose();
        _cloud.Dispose();
        Directory.Delete(_root, recursive: true);
    }

    /// <returns>What went wrong, or null.</returns>
    internal string? Play(int steps)
    {
        foreach (var (device, email) in _devices.Zip((string[])["robin@fernhallow.example", "wren@fernhallow.example"]))
        {
            if ((Do(device, $"play {device.Name}") ?? Do(device, $"register {email}")) is { } fault) return $"at the start: {fault}";
        }
        for (var step = 1; step <= steps; step++)
        {
            if (Step(_devices[_dice.Next(2)]) is { } fault) return $"step {step} of {steps}: {fault}";
        }
        return null;
    }

    private string? Step(Device device)
    {
        if (Start(device) is { } fault) return fault;
        _cloud.Line = _dice.Next(5) == 0 ? CloudService.Broken(_dice) : CloudService.Good;
        var order = Choose(device);
        if (_dice.Next(4) > 0) return Do(device, order);
        Count("killed during " + order.Split(' ')[0]);
        var offered = device.Game!.Present.Offered;
        device.Game.KillDuring(order, _dice.Next(3) == 0 ? 0 : _dice.Next(400));
        device.Game = null;
        device.May = [.. device.May, .. Outcome(order, offered)];
        return null;
    }

    private string Choose(Device device)
    {
        var dice = _dice.Next(100);
        if (device.Game!.Present.Offered != null && dice < 70) return dice < 35 ? "keep-here" : "keep-there";
        if (dice < 35) return $"play {device.Name} {++_played}";
        if (device.Game.Present.User.Length > 0 && dice < 80) return dice < 60 ? "send" : "leave";
        return "enter " + (_dice.Next(2) == 0 ? "robin@fernhallow.example" : "wren@fernhallow.example");
    }

    private string? Do(Device device, string order)
    {
        if (Start(device) is { } fault) return fault;
        var before = device.Game!.Present;
        var copies = _cloud.Accounts.Versions(before.User);
        var after = device.Game.Do(order);
        Count(order.Split(' ')[0] + (after.HasWorked ? "" : " in vain"));
        if (after.HasWorked && Outcome(order, before.Offered) is [var outcome]) device.May = [outcome];
        return Look(device, order) ?? (order == "send" && after.HasWorked ? LookAtCopies(copies, after) : null);
    }

    /// <summary>The village that there should be afterwards; none when it should stay as it is.</summary>
    private static string[] Outcome(string order, PlayedDevice.Village? offered) =>
        order.StartsWith("play ", StringComparison.Ordinal) ? [order["play ".Length..]] : order == "keep-there" ? [offered!.Name] : [];

    private string? Start(Device device)
    {
        if (device.Game != null) return null;
        device.Game = new PlayedDevice(device.Folder, _now += TimeSpan.FromMinutes(20));
        return Look(device, "a start");
    }

    /// <summary>Name and coins belong together: half of one village and half of another would be none.</summary>
    private string? Look(Device device, string when)
    {
        var present = device.Game!.Present;
        if (present.Error != null) return $"{device.Name} complains after {when}: {present.Error}";
        var (name, coins) = present.Village;
        if (!device.May.Contains(name))
            return $"{device.Name} has \"{name}\" after {when}, and not \"{string.Join("\" or \"", device.May)}\"";
        device.May = [name];
        if (_coins.TryAdd(name, coins) || _coins[name] == coins) return null;
        return $"{device.Name} has {coins} coins after {when}, and \"{name}\" had {_coins[name]}";
    }

    private string? LookAtCopies(IReadOnlyList<string> before, PlayedDevice.State sent)
    {
        var after = _cloud.Accounts.Versions(sent.User);
        if (CloudService.VillageIn(after[0]) != (sent.Village.Name, sent.Village.Coins)) return $"the copy isn't \"{sent.Village.Name}\"";
        return before.Count == 0 || after.Contains(before[0]) ? null : "what the copy has replaced is gone";
    }

    private void Count(string what) => Done[what] = Done.GetValueOrDefault(what) + 1;

    private sealed class Device(string name, string root)
    {
        internal string Name => name;
        internal string Folder { get; } = Directory.CreateDirectory(Path.Combine(root, name)).FullName;

        /// <summary>Null while it is off.</summary>
        internal PlayedDevice? Game { get; set; }

        /// <summary>Any of these villages may be found there; at first it has no name.</summary>
        internal string[] May { get; set; } = [""];
    }
}
