namespace Fernhallow;

/// <summary>Console commands that need the village. Before it is loaded, and in other scenes, they only say so.</summary>
internal static class VillageCommands
{
    private static bool IsVillageLoaded =>
        Scenes.The<FernhallowGameManager>() is { FinishedLoading: true } && Scenes.The<MainSceneController>() != null;

    /// <inheritdoc cref="DevCommands.Add"/>
    internal static void Add(string name, string about, Func<IReadOnlyList<string>, string?> run) =>
        DevCommands.Add(name, about, words => IsVillageLoaded ? run(words) : "The village isn't loaded.");
}
