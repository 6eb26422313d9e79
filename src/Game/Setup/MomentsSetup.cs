namespace Fernhallow;

/// <summary>Makes the small moments of the village known, and who brings them.</summary>
public static class MomentsSetup
{
    /// <summary>All with moments in them. The village is the first one.</summary>
    internal static Parts<Func<NSceneData>> Scenes { get; } = [];

    public static void Register()
    {
        MainGame.Managers.Add(static () => new SnuvelActivitiesManager());
        MainGame.World.Add(MomentSign.Compose);
        Resources.Register(NActivityDatabase.Path, static () => new NActivityDatabase { scenes = [.. Scenes.Select(static s => s())] });
        Scenes.Add(VillageMoments.Read);
        VillageMoments.RegisterTemplates();
        DialogueStores.HasUse = UnseenMoments.HasUse;
        StoryOperations.Add<MomentPicture>("PlayClip", static (_, clip) => MomentPicture.PlayClip(clip));
    }
}
