using System.Text;
using System.Text.Json.Nodes;

namespace Fernhallow.Tests;

/// <summary>
/// Damages a save file in a random way, starts the game with it, and checks that the player finds the village with all neighbours and
/// buildings that any earlier save contains.
/// </summary>
internal static class DamagedSaves
{
    private const int Coins = 4321;
    private const int Gems = 87;
    private const string SaveKey = "CollectionN";
    private const int Latest = 2; // number of entries at the end of _features that were built on the last evening

    private static readonly string[] _junk =
        ["", "null", "0.5", "x", "99999999999", "-1", "1e999",
            "[]", "{}", "[null]", "true", "\"", "{\"x\":", "2147483648", "\u0000", "0001-01-01", "\"text\"", "{\"a\":{\"b\":[1,2"];

    /// <summary>Records that contain only neighbours, buildings or wishes.</summary>
    private static readonly string[] _protectedRecords =
        ["MainScene:MainSceneDataEntity", "MainScene:CharactersSavedData", "Requests:EssentialTasksSavedData"];

    /// <summary>Ids of the buildings in the village: those that neighbours have wished for, and others.</summary>
    private static readonly string[] _features =
    [
        .. TableFile.Read("essential-buildings").Select(static b => b.Text("id")), "carrots.specialbuilding", "gems.specialbuilding",
        "bench.rest", "bench.rest", "tent.rest", "treehouse.rest", "treehouse.rest", "pool.rest",
        "tent.rest", "pool.rest", // the second tent and the second pool were built on the last evening
    ];

    private static Dictionary<string, string> _names = [];
    private static string[] _buildings = [];
    private static string[] _neighbours = [];

    /// <summary>The buildings and neighbours that came on the last evening. Only the two latest saves contain them.</summary>
    private static string[] _lastEvening = [];

    /// <summary>Creates the undamaged save with which every test begins: a village after ten days, with 13 neighbours.</summary>
    /// <returns>The folder with the save.</returns>
    internal static string Prepare()
    {
        var folder = Directory.CreateTempSubdirectory("sound-save-").FullName;
        using var game = new HeadlessGame();
        Preferences.Open(folder);
        App.PersistentFolder = folder;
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
        Preferences.Open(folder); // the last evening begins with this start of the game
        game.Restart(killed: true);
        Play(game);
        _lastEvening = [.. Buildings(), .. Neighbours()];
        SavedVillage.Write(13, _features);
        SaveManager.Serialize();
        Preferences.Flush();
        Preferences.Set("SFX", 0.4f);
        Loop.Quit();
        Preferences.Close();

        var copy = SavedFiles.Copy(folder);
        App.PersistentFolder = copy;
        Preferences.Open(copy);
        game.Restart();
        Play(game);
        (_buildings, _neighbours) = (Buildings(), Neighbours());
        _lastEvening = Without([.. _buildings, .. _neighbours], _lastEvening);
        Loop.Quit();
        Preferences.Close();
        Directory.Delete(copy, recursive: true);
        return folder;
    }

    /// <returns>The error, or null.</returns>
    internal static string? Try(string original, int seed)
    {
        var random = new Random(seed);
        var folder = SavedFiles.Copy(original);
        var damage = Damage(folder, random);
        var game = new HeadlessGame();
        try
        {
            App.PersistentFolder = folder;
            Preferences.Open(folder);
            game.Restart(killed: true);
            Play(game);
            var error = CheckVillage(game, damage);
            Loop.Quit();
            return error == null ? null : $"seed {seed}, {damage.Description}: {error}";
        }
        catch (Exception exception)
        {
            return $"seed {seed}, {damage.Description}: {exception.GetType().Name} {exception.Message}{exception.StackTrace?.Split('\n').FirstOrDefault(static l => l.Contains("Fernhallow", StringComparison.Ordinal))}";
        }
        finally
        {
            Preferences.Close();
            game.Allow(""); // the errors in the log don't fail the test here, because CheckVillage has checked them
            game.Dispose();
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>Loads the village after the checks of the saves, without the splash screens.</summary>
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
            if (frame > 300) throw new TimeoutException("The village wasn't loaded in time.");
            game.Step(0.1f);
        }
    }

    private static string? CheckVillage(HeadlessGame game, SaveDamage damage)
    {
        var (coins, gems) = (CurrencyManager.Data.Coins, CurrencyManager.Data.Gems);
        if (Difference(_buildings, Buildings(), damage) is { } building) return $"other buildings: {building}";
        if (Difference(_neighbours, Neighbours(), damage) is { } neighbour) return $"other neighbours: {neighbour}";
        var wishes = EssentialTasksController.Instance;
        if (Array.Find(wishes.EssentialTasksData.EssentialTasks, t => !wishes.GetEssentialTaskSaveData(t).IsCompleted) is { } wish)
            return $"the wish {wish.Id} is no longer fulfilled";
        if (!damage.Coins && coins != Coins) return $"there are {coins} coins instead of {Coins}";
        if (!damage.Gems && gems != Gems) return $"there are {gems} gems instead of {Gems}";
        MenuController.Instance.ShowWindow(WindowIDs.BUILDING_STORE_WINDOW_ID, hideOtherWindows: true);
        game.Run(0.2f);
        if (!MenuController.Instance.IsWindowShowing(WindowIDs.BUILDING_STORE_WINDOW_ID)) return "the store does not open";
        var errors = game.Lines.Where(static l => l.Level == LogLevel.Error).Select(static l => l.Text).ToList();
        if (errors.Find(static l => l.Contains("Exception", StringComparison.Ordinal)) is { } crash) return $"the log contains {crash}";
        return damage.IsLoud && errors.Count == 0 ? "the log contains no error about the damage" : null;
    }

    private static string[] Buildings() =>
        [.. Scenes.Find<MainSceneController>()!.PlacedBuildings.Select(static b => b.MySaveData.DataId).Order(StringComparer.Ordinal)];

    private static string[] Neighbours() =>
        [.. CharactersManager.Instance!.CharactersInScene.Select(static c => c.CharacterID).Order(StringComparer.Ordinal)];

    private static string? Difference(string[] before, string[] now, SaveDamage damage)
    {
        var (missing, added) = (Without(damage.Latest ? Without(before, _lastEvening) : before, now), Without(now, before));
        return missing.Length + added.Length == 0 ? null
            : $"{now.Length} instead of {before.Length}; missing: {string.Join(' ', missing)}; added: {string.Join(' ', added)}";
    }

    /// <summary>Removes each element of the second list once from the first list. Enumerable.Except would remove all copies.</summary>
    private static string[] Without(string[] all, string[] removed)
    {
        var left = all.ToList();
        foreach (var item in removed) left.Remove(item);
        return [.. left];
    }

    /// <param name="IsLoud">Whether the log must contain an error, because values are lost.</param>
    /// <param name="Latest">Whether the changes of the last evening may be lost, as no undamaged save contains them.</param>
    /// <param name="Coins">Whether the number of coins may differ.</param>
    /// <param name="Gems">Whether the number of gems may differ.</param>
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
            case 5: return Text(files[^1], static (text, random) => text[..random.Next(text.Length)], "a truncated save", random);
            case 6:
                return Text(files[^1], CorruptText, "a corrupted save", random) with { IsLoud = false, Coins = true, Gems = true };
            case 7: return Text(files[^1], static (_, random) => _junk[random.Next(_junk.Length)], "a text that is no save", random);
            default: return DamageVariable(files[^1], random);
        }
    }

    /// <summary>Damages bytes of the file itself.</summary>
    private static SaveDamage DamageBytes(string file, Random random)
    {
        var bytes = File.ReadAllBytes(file);
        var at = random.Next(bytes.Length);
        var (kind, damaged) = random.Next(3) switch
        {
            0 => ("truncated", bytes[..at]),
            1 => ("zeros", [.. bytes[..at], .. new byte[Math.Min(4096, bytes.Length - at)], .. bytes[Math.Min(bytes.Length, at + 4096)..]]),
            _ =>
                ("noise",
                    [.. bytes[..at], .. Noise(random, Math.Min(300, bytes.Length - at)), .. bytes[Math.Min(bytes.Length, at + 300)..]]),
        };
        File.WriteAllBytes(file, damaged);
        return new SaveDamage($"{Path.GetFileName(file)}: {kind}", IsLoud: !IsWhole(damaged));
    }

    /// <summary>Whether the save can still be read. Damage behind the end of its content has no effect.</summary>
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

    /// <summary>Replaces a random preference by a value of another type or by an invalid text.</summary>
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

    private static SaveDamage Text(string file, Func<string, Random, string> change, string description, Random random)
    {
        Edit(file, values => values[SaveKey] = change((string)values[SaveKey], random));
        return new SaveDamage(description);
    }

    /// <summary>Changes the values and updates the checksum, as a bug in the game would.</summary>
    private static void Edit(string file, Action<Dictionary<string, object>> change)
    {
        var state = SavedState.Read(File.ReadAllBytes(file));
        var values = new Dictionary<string, object>(state.Values);
        change(values);
        File.WriteAllBytes(file, (state with { Values = values }).Write());
    }

    private static string CorruptText(string text, Random random)
    {
        var corrupted = new StringBuilder(text);
        corrupted[random.Next(text.Length)] = (char)random.Next(' ', 127);
        return corrupted.ToString();
    }

    /// <summary>
    /// Damages one saved variable: it becomes invalid, disappears or appears twice, or a field of its record becomes invalid.
    /// </summary>
    private static SaveDamage DamageVariable(string file, Random random)
    {
        var damage = new SaveDamage("");
        Text(file, (text, random) =>
        {
            var entries = JsonNode.Parse(text)!.AsArray();
            var at = random.Next(entries.Count);
            if (random.Next(2) == 0)
            {
                var chosen = _protectedRecords[random.Next(_protectedRecords.Length)];
                at = entries.Index().First(e => _names.GetValueOrDefault((string)e.Item!["IdVariable"]!) == chosen).Index;
            }
            var (entry, junk) = (entries[at]!, _junk[random.Next(_junk.Length)]);
            var name = _names.GetValueOrDefault((string)entry["IdVariable"]!);
            switch (random.Next(8))
            {
                case 0:
                    entries.RemoveAt(at);
                    damage = new SaveDamage($"{name} is missing");
                    break;
                case 1:
                    entries.Add(entry.DeepClone());
                    damage = new SaveDamage($"{name} appears twice");
                    break;
                case >= 4 when ((string)entry["value"]!).StartsWith('{'):
                    var record = JsonNode.Parse((string)entry["value"]!)!;
                    damage = new SaveDamage($"{name} has {CorruptRecord(record, random)}", IsLoud: false);
                    entry["value"] = record.ToJsonString();
                    break;
                case 2:
                    entries[at] = JsonValue.Create(junk);
                    damage = new SaveDamage($"{name} is replaced by {junk}");
                    break;
                default:
                    entry["value"] = junk;
                    // The game can't recognise most of these values as damage: any number is valid for a variable with a number, and any
                    // string for a variable with a text. The game only notices a negative amount of coins or gems.
                    damage = new SaveDamage($"{name} is {junk}", IsLoud: false, Coins: name == "Currency:Coins"
                        && junk == "-1", Gems: name == "Currency:Gems" && junk == "-1");
                    break;
            }
            return entries.ToJsonString();
        }, "", random);
        return damage;
    }

    /// <summary>Replaces a random part of a record by an invalid value.</summary>
    /// <returns>The new value and its path.</returns>
    private static string CorruptRecord(JsonNode record, Random random)
    {
        while (true)
        {
            var parts = record is JsonObject fields ? fields.Select(static f => f.Value).ToList() : [.. record.AsArray()];
            if (parts.Count == 0) return "no damage";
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
