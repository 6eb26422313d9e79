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
    internal SortedDictionary<string, int> ActionCounts { get; } = new(StringComparer.Ordinal);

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
            if ((Execute(device, $"play {device.Name}")
                ?? Execute(device, $"register {email}")) is { } fault) return $"at the start: {fault}";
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
        _cloud.Line = _dice.Next(5) == 0 ? CloudService.UnreliableReplies(_dice) : CloudService.OkReply;
        var order = Choose(device);
        if (_dice.Next(4) > 0) return Execute(device, order);
        Count("killed during " + order.Split(' ')[0]);
        var offered = device.Game!.LastState.Offered;
        device.Game.KillDuring(order, _dice.Next(3) == 0 ? 0 : _dice.Next(400));
        device.Game = null;
        device.PossibleVillages = [.. device.PossibleVillages, .. ExpectedVillages(order, offered)];
        return null;
    }

    private string Choose(Device device)
    {
        var dice = _dice.Next(100);
        if (device.Game!.LastState.Offered != null && dice < 70) return dice < 35 ? "keep-here" : "keep-there";
        if (dice < 35) return $"play {device.Name} {++_played}";
        if (device.Game.LastState.User.Length > 0 && dice < 80) return dice < 60 ? "send" : "leave";
        return "enter " + (_dice.Next(2) == 0 ? "robin@fernhallow.example" : "wren@fernhallow.example");
    }

    private string? Execute(Device device, string order)
    {
        if (Start(device) is { } fault) return fault;
        var before = device.Game!.LastState;
        var copies = _cloud.Accounts.Versions(before.User);
        var after = device.Game.Execute(order);
        Count(order.Split(' ')[0] + (after.HasWorked ? "" : " in vain"));
        if (after.HasWorked && ExpectedVillages(order, before.Offered) is [var outcome]) device.PossibleVillages = [outcome];
        return CheckVillage(device, order) ?? (order == "send" && after.HasWorked ? CheckCopies(copies, after) : null);
    }

    /// <summary>The village that there should be afterwards; none when it should stay as it is.</summary>
    private static string[] ExpectedVillages(string order, GameProcess.Village? offered) =>
        order.StartsWith("play ", StringComparison.Ordinal) ? [order["play ".Length..]] : order == "keep-there" ? [offered!.Name] : [];

    private string? Start(Device device)
    {
        if (device.Game != null) return null;
        device.Game = new GameProcess(device.Folder, _now += TimeSpan.FromMinutes(20));
        return CheckVillage(device, "a start");
    }

    /// <summary>Name and coins belong together: half of one village and half of another would be none.</summary>
    private string? CheckVillage(Device device, string when)
    {
        var present = device.Game!.LastState;
        if (present.Error != null) return $"{device.Name} complains after {when}: {present.Error}";
        var (name, coins) = present.Village;
        if (!device.PossibleVillages.Contains(name))
            return $"{device.Name} has \"{name}\" after {when}, and not \"{string.Join("\" or \"", device.PossibleVillages)}\"";
        device.PossibleVillages = [name];
        if (_coins.TryAdd(name, coins) || _coins[name] == coins) return null;
        return $"{device.Name} has {coins} coins after {when}, and \"{name}\" had {_coins[name]}";
    }

    private string? CheckCopies(IReadOnlyList<string> before, GameProcess.State sent)
    {
        var after = _cloud.Accounts.Versions(sent.User);
        if (CloudService.VillageIn(after[0]) != (sent.Village.Name, sent.Village.Coins)) return $"the copy isn't \"{sent.Village.Name}\"";
        return before.Count == 0 || after.Contains(before[0]) ? null : "what the copy has replaced is gone";
    }

    private void Count(string what) => ActionCounts[what] = ActionCounts.GetValueOrDefault(what) + 1;

    private sealed class Device(string name, string root)
    {
        internal string Name => name;
        internal string Folder { get; } = Directory.CreateDirectory(Path.Combine(root, name)).FullName;

        /// <summary>Null while it is off.</summary>
        internal GameProcess? Game { get; set; }

        /// <summary>Any of these villages may be found there; at first it has no name.</summary>
        internal string[] PossibleVillages { get; set; } = [""];
    }
}
