using System.Text;
using System.Text.Json.Nodes;

namespace Fernhallow.Tests;

/// <summary>
/// Starts the game on saves that are damaged in every way that a seed can think of, and looks whether the player can go on in the
/// village with everybody and everything that was in any copy.
/// </summary>
internal static class DamagedSaves
{
    private const int Coins = 4321;
    private const int Gems = 87;
    private const string SaveKey = "CollectionN";
    private const int Latest = 2; // of the features

    private static readonly string[] _junk =
        ["", "null", "0.5", "x", "99999999999", "-1", "1e999",
            "[]", "{}", "[null]", "true", "\"", "{\"x\":", "2147483648", "\u0000", "0001-01-01", "\"text\"", "{\"a\":{\"b\":[1,2"];

    /// <summary>Records of which every part is somebody, or somebody's house or wish.</summary>
    private static readonly string[] _protectedRecords =
        ["MainScene:MainSceneDataEntity", "MainScene:CharactersSavedData", "Requests:EssentialTasksSavedData"];

    /// <summary>What neighbours have wished for, and more.</summary>
    private static readonly string[] _features =
    [
        .. TableFile.Read("essential-buildings").Select(static b => b.Text("id")), "carrots.specialbuilding", "gems.specialbuilding",
        "bench.rest", "bench.rest", "tent.rest", "treehouse.rest", "treehouse.rest", "pool.rest",
        "tent.rest", "pool.rest", // the second one of each came on the last evening
    ];

    private static Dictionary<string, string> _names = [];
    private static string[] _buildings = [];
    private static string[] _neighbours = [];

    /// <summary>Who and what came on the last evening: only its own two states know of them.</summary>
    private static string[] _latest = [];

    /// <summary>The same sound save for every start: a village after ten days, with 13 neighbours.</summary>
    internal static string Prepare()
    {
        var sound = Directory.CreateTempSubdirectory("sound-save-").FullName;
        using var game = new HeadlessGame();
        Preferences.Open(sound);
        App.PersistentFolder = sound;
        GameSetup.Register();
        NewGame.SkipTutorial();
        _names = SaveManager.SaveScritableFile.Variables.ToDictionary(static v => v.idVariable, static v => v.FullPath);
        Preferences.Set("PlayerAge", 30);
        Preferences.Set("SFX", 0.5f);
        Preferences.Set("Language", "English");
        SaveManager.SetPersistentVariable("Currency", "Coins", Coins);
        SaveManager.SetPersistentVariable("Currency", "Gems", Gems);
        SavedVillage.Write(12, _features[..^Latest]);
        Play(game);
        Loop.Quit();
        Preferences.Open(sound); // another evening
        game.Restart(killed: true);
        Play(game);
        _latest = [.. Buildings(), .. Neighbours()];
        SavedVillage.Write(13, _features);
        SaveManager.Serialize();
        Preferences.Flush();
        Preferences.Set("SFX", 0.4f);
        Loop.Quit();
        Preferences.Close();

        var folder = SavedFiles.Copy(sound);
        App.PersistentFolder = folder;
        Preferences.Open(folder);
        game.Restart();
        Play(game);
        (_buildings, _neighbours) = (Buildings(), Neighbours());
        _latest = Without([.. _buildings, .. _neighbours], _latest);
        Loop.Quit();
        Preferences.Close();
        Directory.Delete(folder, recursive: true);
        return sound;
    }

    /// <returns>What went wrong, or null.</returns>
    internal static string? Try(string sound, int seed)
    {
        var random = new Random(seed);
        var folder = SavedFiles.Copy(sound);
        var harm = Damage(folder, random);
        var game = new HeadlessGame();
        try
        {
            App.PersistentFolder = folder;
            Preferences.Open(folder);
            game.Restart(killed: true);
            Play(game);
            var fault = CheckVillage(game, harm);
            Loop.Quit();
            return fault == null ? null : $"seed {seed}, {harm.Description}: {fault}";
        }
        catch (Exception fault)
        {
            return $"seed {seed}, {harm.Description}: {fault.GetType().Name} {fault.Message}{fault.StackTrace?.Split('\n').FirstOrDefault(static l => l.Contains("Fernhallow", StringComparison.Ordinal))}";
        }
        finally
        {
            Preferences.Close();
            game.Allow(""); // the log is looked at above
            game.Dispose();
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>Through the guards of the start into the village, without the logos before them.</summary>
    private static void Play(HeadlessGame game)
    {
        SaveManager.Initialize();
        _ = GameVersionHandler.Instance;
        _ = CheckFinishedTutorial.Instance;
        game.Spawn(new SceneObject("session") { Components = { new SesionTracking(), new TimersManager() } });
        game.Run(0.4f);
        Scenes.Load(MainGame.Name);
        for (var frame = 0; !FernhallowGameManager.Instance.FinishedLoading; frame++)
        {
            if (frame > 300) throw new TimeoutException("The village never came.");
            game.Step(0.1f);
        }
    }

    private static string? CheckVillage(HeadlessGame game, SaveDamage harm)
    {
        var (coins, gems) = (CurrencyManager.Data.Coins, CurrencyManager.Data.Gems);
        if (Difference(_buildings, Buildings(), harm) is { } building) return $"other buildings: {building}";
        if (Difference(_neighbours, Neighbours(), harm) is { } neighbour) return $"other neighbours: {neighbour}";
        var wishes = EssentialTasksController.Instance;
        if (Array.Find(wishes.EssentialTasksData.EssentialTasks, t => !wishes.GetEssentialTaskSaveData(t).IsCompleted) is { } wish)
            return $"{wish.Id} is open again";
        if (!harm.Coins && coins != Coins) return $"{coins} coins are left";
        if (!harm.Gems && gems != Gems) return $"{gems} gems are left";
        MenuController.Instance.ShowWindow(WindowIDs.BUILDING_STORE_WINDOW_ID, hideOtherWindows: true);
        game.Run(0.2f);
        if (!MenuController.Instance.IsWindowShowing(WindowIDs.BUILDING_STORE_WINDOW_ID)) return "the store does not open";
        var errors = game.Lines.Where(static l => l.Level == LogLevel.Error).Select(static l => l.Text).ToList();
        if (errors.Find(static l => l.Contains("Exception", StringComparison.Ordinal)) is { } crash) return $"the log has {crash}";
        return harm.IsLoud && errors.Count == 0 ? "the log says nothing" : null;
    }

    private static string[] Buildings() =>
        [.. Scenes.Find<MainSceneController>()!.PlacedBuildings.Select(static b => b.MySaveData.DataId).Order(StringComparer.Ordinal)];

    private static string[] Neighbours() =>
        [.. CharactersManager.Instance!.CharactersInScene.Select(static c => c.CharacterID).Order(StringComparer.Ordinal)];

    private static string? Difference(string[] before, string[] now, SaveDamage harm)
    {
        var (gone, added) = (Without(harm.Latest ? Without(before, _latest) : before, now), Without(now, before));
        return gone.Length + added.Length == 0 ? null
            : $"{string.Join(' ', gone)} of {before.Length} gone, {now.Length} are there, {string.Join(' ', added)} too many";
    }

    /// <summary>One by one, as there are several of some.</summary>
    private static string[] Without(string[] all, string[] taken)
    {
        var left = all.ToList();
        foreach (var one in taken) left.Remove(one);
        return [.. left];
    }

    /// <param name="IsLoud">Something is lost that the log has to tell of.</param>
    /// <param name="Latest">The last evening may be lost: nothing sound knows of it.</param>
    private sealed record SaveDamage(string Description, bool IsLoud = true, bool Coins = false, bool Gems = false, bool Latest = false);

    private static SaveDamage Damage(string folder, Random random)
    {
        var files = SavedFiles.In(folder);
        switch (random.Next(16))
        {
            case 0: return DamageBytes(files[^1], random);
            case 1:
                DamageBytes(files[^2], random);
                return DamageBytes(files[^1], random) with { Description = "both states of the last evening", Latest = true };
            case 2:
                foreach (var file in files[..^2]) File.Delete(file);
                return DamageBytes(files[^1], random);
            case 3:
                File.WriteAllBytes(files[^1], []);
                return new SaveDamage("an empty file");
            case 4: return DamagePreference(files[^1], random);
            case 5: return Text(files[^1], static (text, random) => text[..random.Next(text.Length)], "a cut save", random);
            case 6:
                return Text(files[^1], CorruptText, "a scratched save", random) with { IsLoud = false, Coins = true, Gems = true };
            case 7: return Text(files[^1], static (_, random) => _junk[random.Next(_junk.Length)], "no save at all", random);
            default: return DamageVariable(files[^1], random);
        }
    }

    /// <summary>Bytes of the file itself.</summary>
    private static SaveDamage DamageBytes(string file, Random random)
    {
        var bytes = File.ReadAllBytes(file);
        var at = random.Next(bytes.Length);
        var (what, harm) = random.Next(3) switch
        {
            0 => ("cut", bytes[..at]),
            1 => ("zeros", [.. bytes[..at], .. new byte[Math.Min(4096, bytes.Length - at)], .. bytes[Math.Min(bytes.Length, at + 4096)..]]),
            _ =>
                ("noise",
                    [.. bytes[..at], .. Noise(random, Math.Min(300, bytes.Length - at)), .. bytes[Math.Min(bytes.Length, at + 300)..]]),
        };
        File.WriteAllBytes(file, harm);
        return new SaveDamage($"{what} in {Path.GetFileName(file)}", IsLoud: !IsWhole(harm));
    }

    /// <summary>What is behind the end of a village harms nobody.</summary>
    private static bool IsWhole(byte[] file)
    {
        try
        {
            return SavedState.Read(file).Values.Count > 0;
        }
        catch (InvalidDataException)
        {
            return false;
        }
    }

    private static byte[] Noise(Random random, int length)
    {
        var noise = new byte[length];
        random.NextBytes(noise);
        return noise;
    }

    /// <summary>One preference of another kind, or with nonsense in it.</summary>
    private static SaveDamage DamagePreference(string file, Random random)
    {
        var (key, junk) = ("", _junk[random.Next(_junk.Length)]);
        Edit(file, values =>
        {
            key = values.Keys.Order(StringComparer.Ordinal).ElementAt(random.Next(values.Count));
            values[key] = random.Next(3) switch { 0 => 7, 1 => 0.7f, _ => junk };
        });
        return new SaveDamage($"the preference {key} is \"{junk}\"", IsLoud: false);
    }

    private static SaveDamage Text(string file, Func<string, Random, string> change, string what, Random random)
    {
        Edit(file, values => values[SaveKey] = change((string)values[SaveKey], random));
        return new SaveDamage(what);
    }

    /// <summary>As a game with a fault would write it.</summary>
    private static void Edit(string file, Action<Dictionary<string, object>> change)
    {
        var state = SavedState.Read(File.ReadAllBytes(file));
        var values = new Dictionary<string, object>(state.Values);
        change(values);
        File.WriteAllBytes(file, (state with { Values = values }).Write());
    }

    private static string CorruptText(string text, Random random)
    {
        var scratched = new StringBuilder(text);
        scratched[random.Next(text.Length)] = (char)random.Next(' ', 127);
        return scratched.ToString();
    }

    /// <summary>One stored value: nonsense, gone, there twice, or a record with a fault somewhere in it.</summary>
    private static SaveDamage DamageVariable(string file, Random random)
    {
        var harm = new SaveDamage("");
        Text(file, (text, random) =>
        {
            var entries = JsonNode.Parse(text)!.AsArray();
            var at = random.Next(entries.Count);
            if (random.Next(2) == 0)
            {
                var dear = _protectedRecords[random.Next(_protectedRecords.Length)];
                at = entries.Index().First(e => _names.GetValueOrDefault((string)e.Item!["IdVariable"]!) == dear).Index;
            }
            var (entry, junk) = (entries[at]!, _junk[random.Next(_junk.Length)]);
            var name = _names.GetValueOrDefault((string)entry["IdVariable"]!);
            switch (random.Next(8))
            {
                case 0:
                    entries.RemoveAt(at);
                    harm = new SaveDamage($"{name} is gone");
                    break;
                case 1:
                    entries.Add(entry.DeepClone());
                    harm = new SaveDamage($"{name} stands there twice");
                    break;
                case >= 4 when ((string)entry["value"]!).StartsWith('{'):
                    var record = JsonNode.Parse((string)entry["value"]!)!;
                    harm = new SaveDamage($"{name} has {CorruptRecord(record, random)}", IsLoud: false);
                    entry["value"] = record.ToJsonString();
                    break;
                case 2:
                    entries[at] = JsonValue.Create(junk);
                    harm = new SaveDamage($"{name} is no entry but {junk}");
                    break;
                default:
                    entry["value"] = junk;
                    // A number is a number, and every text is one.
                    harm = new SaveDamage($"{name} is {junk}", IsLoud: false, Coins: name == "Currency:Coins"
                        && junk == "-1", Gems: name == "Currency:Gems" && junk == "-1");
                    break;
            }
            return entries.ToJsonString();
        }, "", random);
        return harm;
    }

    /// <summary>Puts nonsense somewhere into a record.</summary>
    private static string CorruptRecord(JsonNode record, Random random)
    {
        while (true)
        {
            var parts = record is JsonObject fields ? fields.Select(static f => f.Value).ToList() : [.. record.AsArray()];
            if (parts.Count == 0) return "nothing broken";
            var part = parts[random.Next(parts.Count)];
            if (part is JsonObject or JsonArray && random.Next(4) > 0 && Count(part) > 0)
            {
                record = part;
                continue;
            }
            JsonNode? junk = random.Next(6) switch
            {
                0 => null,
                1 => JsonValue.Create(true),
                2 => JsonValue.Create(99999999999L),
                3 => JsonValue.Create("x"),
                4 => new JsonArray(),
                _ => JsonValue.Create(-7.5),
            };
            var path = part?.GetPath() ?? "";
            if (record is JsonObject owner) owner[owner.ElementAt(parts.IndexOf(part)).Key] = junk;
            else record.AsArray()[parts.IndexOf(part)] = junk;
            return $"{junk?.ToJsonString() ?? "null"} at {path}";
        }
    }

    private static int Count(JsonNode part) => part is JsonObject fields ? fields.Count : part.AsArray().Count;
}
