using System.Reflection;

namespace Fernhallow.Tests;

/// <summary>After a restart nothing of the old game is left in memory.</summary>
public sealed class RestartTests : VillageGame
{
    /// <summary>What outlives a restart, and why it may.</summary>
    private static readonly Dictionary<string, string> _kept = new()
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
    public void A_restart_leaves_every_static_field_as_a_new_process_finds_it()
    {
        Play();
        Game.Restart();
        var left = StaticFields.Read([typeof(Loop).Assembly, .. GameSetup.Layers]);

        var fresh = NewProcess();

        Assert.Equal([], _kept.Keys.Except(fresh.Keys)); // an exception for a field that is gone would hide its successor
        var different = left.Where(f => fresh[f.Key] != f.Value && !_kept.ContainsKey(f.Key))
            .Select(f => $"{f.Key}: {Around(f.Value, fresh[f.Key])} instead of {Around(fresh[f.Key], f.Value)}");
        Assert.True(!different.Any(), string.Join('\n', different.Order()));
    }

    /// <summary>Comes in through the first scenes, as players do, and uses what there is.</summary>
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

    /// <summary>A long text from a little before the place where it begins to differ.</summary>
    private static string Around(string value, string other)
    {
        var from = Math.Max(0, value.AsSpan().CommonPrefixLength(other) - 100);
        return value.Length < 300 ? value : "…" + value[from..Math.Min(value.Length, from + 300)];
    }

    /// <summary>The state in which the first scene begins when nothing was played before.</summary>
    private static Dictionary<string, string> NewProcess()
    {
        var context = new StaticFields.Untouched();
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
