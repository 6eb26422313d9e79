namespace Fernhallow;

/// <summary>Makes stories known: who speaks, what is said, and how it looks.</summary>
public static class NarrativeSetup
{
    private static readonly string[] _moods = [.. Enum.GetNames<PortraitSuffixes>().Where(static s => s != nameof(PortraitSuffixes.None))];

    public static void Register()
    {
        NarrativeAssets.Register();
        DialogTemplates.Register();
        FlowchartFile.Register(Path.Combine(GameContent.Folder, "dialogues"));
        foreach (var neighbour in TableFile.Read("characters")) AddNeighbour(neighbour.Text("id"), neighbour.Float("size"));
        AddSpeaker(SnuvelSayDialog.PlayerName, AvatarTemplate.Likeness);
        AddSpeaker("Tortoise", Tortoise);
        AddSpeaker(ZeltSay.Narrator, null, hasName: false, DialogTemplates.NarratorDialog);
        MainGame.Managers.Add(static () => new StoryMode { Begins = static () => FernhallowGameManager.Instance.Loaded });
    }

    private static void AddNeighbour(string id, float size) =>
        AddSpeaker(CharactersData.SpeakerKeyOf(id),
            () => NeighbourLikeness.Compose(Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!.GetCharacterByID(id)),
            voice: Voices.Of(size));

    /// <summary>It never comes without its shop.</summary>
    private static SceneObject Tortoise()
    {
        var tortoise = new SceneObject("Tortoise")
        {
            Position = new Vector2(0, 0.06f), Components = { new MomentPicture { Moment = "Trader" } },
        };
        tortoise.Transform.Scale = new Vector2(0.5f);
        return new SceneObject("Figure") { Children = { tortoise } };
    }

    private static void AddSpeaker(string name, Func<SceneObject>? figure, bool hasName = true, string dialog = "",
        string voice = Voices.Usual) =>
        Resources.Register(new Template($"{CharactersAssetRecord.CharactersFolder}/{name}", () => new SceneObject(name)
        {
            Components =
            {
                new SnuvelCharacter
                {
                    NameText = name, IsSaveManagerValue = hasName || name == ZeltSay.Narrator, SayDialogName = dialog, Figure = figure,
                    Voice = voice,
                    Portraits = [.. _moods.Select(m => new Portrait(name + m))],
                },
            },
        }));
}
