namespace Fernhallow.Tests;

/// <summary>A village in which neighbours live already, each with its workshop, and some places to rest.</summary>
public abstract class SettledVillage : VillageGame
{
    /// <param name="neighbours">How many, in the order in which they come.</param>
    /// <param name="more">Other buildings.</param>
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

    /// <summary>Frames of a tenth of a second, as many as it takes.</summary>
    private protected void Live(float seconds, Action? everySecond = null)
    {
        for (var frame = 0; frame < seconds * 10; frame++)
        {
            Game.Step(0.1f);
            if (frame % 10 == 9) everySecond?.Invoke();
        }
    }

    private protected void Wait(Func<bool> done, float limit = 300)
    {
        for (var frame = 0; !done(); frame++)
        {
            if (frame >= limit * 10) throw new TimeoutException($"It did not happen within {limit} seconds.");
            if (frame % 10 == 0) FulfilStrokeAndPhotoWishes();
            Game.Step(0.1f);
        }
    }

    /// <summary>Whoever would like to be stroked, or in a picture, does nothing else.</summary>
    private static void FulfilStrokeAndPhotoWishes()
    {
        foreach (var neighbour in Neighbours.ToArray())
        {
            if (neighbour.State == CharacterState.Pet) neighbour.OnRequestClick();
            else if (neighbour.State == CharacterState.Photo) ScreenshotPreviewUI.Close();
        }
    }
}
