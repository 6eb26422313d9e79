namespace Fernhallow;

/// <summary>Registers the moments, which are short events in the village, and the manager that starts them.</summary>
public static class MomentsSetup
{
    /// <summary>Factories of all scenes that have moments. The village is the first one.</summary>
    internal static Registry<Func<NSceneData>> Scenes { get; } = [];

    public static void Register()
    {
        MainGame.Managers.Add(static () => new SnuvelActivitiesManager());
        MainGame.World.Add(MomentIndicator.Compose);
        Resources.Register(NActivityDatabase.Path, static () => new NActivityDatabase { scenes = [.. Scenes.Select(static s => s())] });
        Scenes.Add(VillageMoments.Read);
        VillageMoments.RegisterTemplates();
        DialogueStores.IsNeeded = UnseenMoments.IsUseful;
        StoryOperations.Add<MomentView>("PlayClip", static (_, clip) => MomentView.PlayClip(clip));
        VillageCommands.Add("moment", "NAME shows this moment at any hour, and moves the camera there", ShowMoment);
    }

    /// <summary>Console command for the authors of moments. It starts a moment in the village and moves the camera there.</summary>
    private static string? ShowMoment(IReadOnlyList<string> words)
    {
        var all = SnuvelActivityLoader.FindCurrentSceneActivities();
        if (all.Find(m => m.dataName.Equals(words.FirstOrDefault(), StringComparison.OrdinalIgnoreCase)) is not { } moment)
            return "There are: " + string.Join(' ', all.Select(static m => m.dataName));
        UnseenMoments.Spawn(moment);
        CameraController.instance.BringIntoView(VillageMoments.PositionOf(moment), MomentIndicator.Height);
        return null;
    }
}
