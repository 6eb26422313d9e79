namespace Fernhallow.Tests;

/// <summary>Base class of tests in a village where neighbours live. Each has its workshop, and there are some places to rest.</summary>
public abstract class SettledVillage : VillageGame
{
    /// <param name="neighbours">Number of neighbours, in the order in which they arrive in the game.</param>
    /// <param name="more">Ids of further buildings.</param>
    private protected SettledVillage(int neighbours, params string[] more) =>
        Restart(killed: true, before: () => Save(neighbours, more));

    private protected static CharactersManager Roster => CharactersManager.Instance!;
    private protected static List<CharacterRequest> Neighbours => Roster.CharactersInScene;
    private protected static RequestsManager Requests => RequestsManager.Instance!;

    private protected static CharacterRequest Neighbour(string name) => Roster.GetCharacterRequestByID("character." + name)!;

    private static void Save(int neighbours, string[] more)
    {
        NewGame.SkipTutorial();
        DisableGifts();
        SavedVillage.Write(neighbours, more);
    }

    /// <summary>Runs the game in frames of a tenth of a second.</summary>
    /// <param name="everySecond">Called after each second of play.</param>
    private protected void Live(float seconds, Action? everySecond = null)
    {
        for (var frame = 0; frame < seconds * 10; frame++)
        {
            Game.Step(0.1f);
            if (frame % 10 == 9) everySecond?.Invoke();
        }
    }

    /// <summary>Runs the game until a condition holds. Wishes for a cuddle or a photo are granted meanwhile.</summary>
    /// <param name="limit">Seconds of play after which a <see cref="TimeoutException"/> is thrown.</param>
    private protected void Wait(Func<bool> done, float limit = 300)
    {
        for (var frame = 0; !done(); frame++)
        {
            if (frame >= limit * 10) throw new TimeoutException($"The condition wasn't met within {limit} seconds.");
            if (frame % 10 == 0) FulfilStrokeAndPhotoWishes();
            Game.Step(0.1f);
        }
    }

    /// <summary>Grants wishes for a cuddle or a photo, as a neighbour with such a wish does nothing else.</summary>
    private static void FulfilStrokeAndPhotoWishes()
    {
        foreach (var neighbour in Neighbours.ToArray())
        {
            if (neighbour.State == CharacterState.Pet) neighbour.OnRequestClick();
            else if (neighbour.State == CharacterState.Photo) ScreenshotPreviewUI.Close();
        }
    }
}
