using System.Reflection;

namespace Fernhallow.Tests;

/// <summary>A restart of the game inside the process leaves no state of the old game in memory.</summary>
public sealed class RestartTests : VillageGame
{
    /// <summary>Static fields that may keep their value over a restart, each with the reason.</summary>
    private static readonly Dictionary<string, string> _persistentFields = new()
    {
        ["Fernhallow.Engine.App.DeviceId"] = "the device stays the same",
        ["Fernhallow.Engine.App.Services"] = "what was copied can still be pasted",
        ["Fernhallow.Engine.App.PersistentFolder"] = "saves stay where they are",
        ["Fernhallow.Engine.ClearsStaticEventsAttribute._events"] = "where the static events are",
        ["Fernhallow.Engine.ResetAtRestart._all"] = "types register when they are first used",
        ["Fernhallow.Engine.Touches._mouse"] = "the mouse stays where it is",
        ["Fernhallow.TableFile.Folder"] = "tests have tables of their own",
        ["Fernhallow.FlowchartFile._commands"] = "what dialogues may use stays known",
        ["Fernhallow.CSVDownloader.ServiceAddress"] = "a setting of the authors",
        ["Fernhallow.Engine.Log.Errors"] = "a run that had errors ends with a fault, however often it began anew",
        ["Fernhallow.Engine.Resources._registered"] = "what can be asked for by path stays known",
        ["Fernhallow.Engine.Scenes._known"] = "scenes stay known",
        ["Fernhallow.Engine.Preferences._values"] = "what is saved stays",
        ["Fernhallow.Engine.Preferences._hasChanged"] = "what is saved stays",
        ["Fernhallow.Engine.SceneObject._lastId"] = "no number is given twice, so that nothing old can be taken for something new",
        ["Fernhallow.Engine.Time.Device"] = "the clock goes on",
        ["Fernhallow.Engine.GameFont.Instance"] = "fonts that were read",
        ["Fernhallow.Engine.HookTable._known"] = "which hooks a type has",
        ["Fernhallow.Engine.RecordFields._known"] = "which fields a type saves",
        ["Fernhallow.Engine.FramePainter._painter"] = "room for drawing, filled anew in each frame",
        ["Fernhallow.Engine.VertexBatch._paints"] = "one brush for each page of pictures, and the pages stay",
    };

    [Fact]
    public void A_restart_resets_all_static_fields_except_those_in_a_list()
    {
        Play();
        Game.Restart();
        var left = StaticFields.Read([typeof(Loop).Assembly, .. GameSetup.Layers]);

        var fresh = NewProcess();

        Assert.Equal([], _persistentFields.Keys.Except(fresh.Keys)); // an entry for a deleted field could hide a new field of the same name
        var different = left.Where(f => fresh[f.Key] != f.Value && !_persistentFields.ContainsKey(f.Key))
            .Select(f => $"{f.Key}: {Around(f.Value, fresh[f.Key])} instead of {Around(fresh[f.Key], f.Value)}");
        Assert.True(!different.Any(), string.Join('\n', different.Order()));
    }

    /// <summary>Plays from the first scenes into the village, buys a building and opens every window.</summary>
    private void Play()
    {
        Preferences.Set("PlayerAge", 30);
        Game.Restart();
        Game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading);
        Game.Run(2);
        Buy("lumberjack.building");
        Confirm();
        foreach (var window in Menu.menuWindows.ToArray())
        {
            Menu.ShowWindow(window, hideOtherWindows: true);
            Game.Run(0.3f);
        }
        Menu.MenuSystem.CloseAll();
        Zelt.PopUp!.GetGDPRPopup();
        Game.Run(1);
        Game.TakeScreenshot().Dispose();
    }

    /// <summary>Returns the part of a long text that surrounds its first difference from the other text.</summary>
    private static string Around(string value, string other)
    {
        var from = Math.Max(0, value.AsSpan().CommonPrefixLength(other) - 100);
        return value.Length < 300 ? value : "…" + value[from..Math.Min(value.Length, from + 300)];
    }

    /// <summary>Returns the static fields as a new process has them right before its first scene.</summary>
    private static Dictionary<string, string> NewProcess()
    {
        var context = new StaticFields.FreshContext();
        var engine = context.LoadFromAssemblyName(typeof(Loop).Assembly.GetName());
        var game = GameSetup.Layers.Select(s => context.LoadFromAssemblyName(s.GetName())).ToArray();
        using var headless = (IDisposable)Activator.CreateInstance(
            context.LoadFromAssemblyName(typeof(HeadlessGame).Assembly.GetName()).GetType(typeof(HeadlessGame).FullName!)!,
            BindingFlags.OptionalParamBinding, null, [], null)!;
        Call(game[^1], typeof(GameSetup), nameof(GameSetup.Register), [null]);
        Call(engine, typeof(Loop), nameof(Loop.Start), []);
        return StaticFields.Read([engine, .. game]);
    }

    private static void Call(Assembly assembly, Type type, string method, object?[] values) =>
        assembly.GetType(type.FullName!)!.GetMethod(method)!.Invoke(null, values);
}
