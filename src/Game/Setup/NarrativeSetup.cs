/*
 * Registers one template for each speaker, under the characters' folder and the speaker's name.
 * The neighbours come from the table "characters", while the player, the tortoise and the narrator
 * are added by hand. All go through AddSpeaker, which stores the figure as a factory, so that
 * registration composes no figures.
 */
namespace Fernhallow;

/// <summary>Registers the dialogues and their speakers, with voices and portraits.</summary>
public static class NarrativeSetup
{
    /// <summary>
    /// Endings of the portraits' names: AddSpeaker makes one portrait for each mood by appending
    /// the mood to the speaker's name. None is left out, so no portrait is named after it.
    /// </summary>
    private static readonly string[] _moods = [.. Enum.GetNames<PortraitSuffixes>().Where(static s => s != nameof(PortraitSuffixes.None))];

    public static void Register()
    {
        NarrativeAssets.Register();
        DialogTemplates.Register();
        FlowchartFile.Register(Path.Combine(GameContent.Folder, "dialogues"));
        foreach (var neighbour in TableFile.Read("characters")) AddNeighbour(neighbour);
        AddSpeaker(SnuvelSayDialog.PlayerName, AvatarTemplate.Likeness);
        AddSpeaker("Tortoise", Tortoise, voiceProfile: VoiceProfile.Parse("Voice_Dry", "d3", "2.6", "0"));
        AddSpeaker(ZeltSay.Narrator, null, hasName: false, DialogTemplates.NarratorDialog, VoiceProfile.Pencil);
        MainGame.Managers.Add(static () => new StoryMode { VillageReady = static () => FernhallowGameManager.Instance.Loaded });
    }

    private static void AddNeighbour(TableRow row)
    {
        var id = row.Text("id");
        // The database is loaded inside the lambda, when the figure is composed, so it needn't be
        // available during registration. Only the id is captured for it; the voice is parsed at
        // once.
        AddSpeaker(CharactersData.SpeakerKeyOf(id),
            () => NeighbourLikeness.Compose(Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!.GetCharacterByID(id)),
            voiceProfile: VoiceProfileOf(row));
    }

    /// <summary>The voice of a neighbour. If its values in the table are invalid, the neighbour has the usual voice.</summary>
    private static VoiceProfile VoiceProfileOf(TableRow row)
    {
        try
        {
            return VoiceProfile.Parse(row.Text("voice"), row.Text("register"), row.Text("speech"), row.Text("melody"));
        }
        catch (FormatException exception)
        {
            // The log names the place in the table, and the loop over the neighbours goes on, so
            // one bad row doesn't stop the registration of the others.
            Log.Error($"{row.SourceLocation}: {exception.Message}.");
            return VoiceProfile.Default;
        }
    }

    /// <summary>The tortoise, which always appears together with its shop.</summary>
    private static SceneObject Tortoise()
    {
        var tortoise = new SceneObject("Tortoise")
        {
            Position = new Vector2(0, 0.06f), Components = { new MomentView { Moment = "Trader" } },
        };
        tortoise.Transform.Scale = new Vector2(0.5f);
        // The offset and the half scale belong to the inner object. The returned parent keeps its
        // own position and scale, so a caller can change them without overwriting these values.
        return new SceneObject("Figure") { Children = { tortoise } };
    }

    private static void AddSpeaker(string name, Func<SceneObject>? figure, bool hasName = true, string dialog = "",
        VoiceProfile? voiceProfile = null) =>
        Resources.Register(new Template($"{CharactersAssetRecord.CharactersFolder}/{name}", () => new SceneObject(name)
        {
            Components =
            {
                new SnuvelCharacter
                {
                    // The narrator is registered with hasName false, but the second condition
                    // makes this value true for it as well.
                    NameText = name, IsSaveManagerValue = hasName || name == ZeltSay.Narrator, SayDialogName = dialog, Figure = figure,
                    VoiceProfile = voiceProfile ?? VoiceProfile.Default,
                    Portraits = [.. _moods.Select(m => new Portrait(name + m))],
                },
            },
        }));
}
