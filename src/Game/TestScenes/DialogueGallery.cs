/*
 * Plays dialogues outside the story, one at a time. Register sets up a scene from a meadow, a list
 * of buttons and an object with StoryMode. Each button passes its dialogue's name to Begin, which
 * removes what the previous dialogue left and starts the new one. The running flowchart is kept in
 * _playing.
 */
namespace Fernhallow;

/// <summary>Developers' scene that plays any dialogue of the game. The dialogues are listed on the left.</summary>
public static class DialogueGallery
{
    public const string Name = "Dialogues";

    private static ZeltFlowchart? _playing;
    private static readonly ResetAtRestart _reset = new(static () => _playing = null);

    public static void Register() =>
        Scenes.Register(Name, Meadow, List, static () => new SceneObject("Story mode") { Components = { new StoryMode() } });

    /// <summary>Ends the present dialogue and begins another one. If any neighbour can hold the dialogue, the given speaker does.</summary>
    public static ZeltFlowchart? Begin(string dialogue, string block = "Init", string speaker = "Clover")
    {
        if (_playing.Alive()) _playing.Owner.Destroy();
        NarrativeAssets.ResetAllActiveSayDialogs();
        MenuDialog.ActiveMenuDialog?.Clear();
        // An unknown name gives null here, and Begin returns null. The previous dialogue has ended
        // by then all the same.
        _playing = Resources.Load<Template>($"{FlowchartFile.Folder}/{dialogue}")?.Instantiate().Get<ZeltFlowchart>();
        // The speaker must be in place before the block runs. A dialogue without this variable
        // keeps its own speakers.
        if (_playing?.GetVariable<List<ZeltCharacter>>(SnuvelSay_UsingVariables.Characters) is { } speakers)
            speakers.Value = [NarrativeAssets.GetCharacter(speaker)!];
        _playing?.ExecuteBlock(block);
        return _playing;
    }

    private static SceneObject Meadow() => new("Meadow")
    {
        Children =
        {
            new SceneObject("Camera") { Position = new Vector2(0, 1.2f),
                Components = { new Camera { OrthographicSize = 2.4f, Background = Ground.Green } } },
            new SceneObject("Great tree") { Components = { new SpriteRenderer { Sprite = Sprites.Get("great-tree") } } },
        },
    };

    private static SceneObject List()
    {
        // Keeps what follows the last slash, so "a/b/Intro" becomes "Intro". Begin puts the folder
        // in front again.
        var names = Resources.LoadAll<Template>(FlowchartFile.Folder).Select(static t => t.Path[(t.Path.LastIndexOf('/') + 1)..]).ToArray();
        var buttons =
            names.Select(static name => Ui.TextButton(name, () => Begin(name), RectLayout.Center(380, 60), ButtonStyle.Secondary));
        return Ui.Canvas("Dialogues", 0,
            Ui.List(new RectLayout(Vector2.Zero, new Vector2(0, 1), Vector2.Zero, new Vector2(20, 300), new Vector2(420, -320)), default,
                new Vector2(0, 4), default, [.. buttons]));
    }
}
