/*
 * Prepares a village that is already lived in and gives tests the means to let time pass there.
 * The constructor restarts the game and has Save write the buildings, characters and areas first,
 * so that the game loads them like any saved village. Live then runs for a fixed time and Wait
 * until something has happened. Wait also answers neighbours who want attention, while Live leaves
 * them alone unless its callback does something.
 */
using Fernhallow.Core;
using Fernhallow.Economy;
using Fernhallow.Framework;
using Fernhallow.Kit;
using Fernhallow.Village;
using Fernhallow.Visitors;

namespace Fernhallow.Game.Tests;

/// <summary>A village in which neighbours live already, each with its workshop, and some places to rest.</summary>
public abstract class SettledVillage : VillageGame
{
    private readonly string[] _more;

    /// <param name="neighbours">How many of the fourteen.</param>
    /// <param name="more">Other buildings.</param>
    private protected SettledVillage(int neighbours, params string[] more)
    {
        // Has to be set before Restart, whose callback runs Save, which reads it.
        _more = more;
        Restart(killed: true, before: () => Save(neighbours));
    }

    private protected static CharactersManager Roster => CharactersManager.Instance!;
    private protected static List<CharacterRequest> Neighbours => Roster.CharactersInScene;
    private protected static RequestsManager Requests => RequestsManager.Instance!;

    private protected static CharacterRequest Neighbour(string name) => Roster.GetCharacterRequestByID("character." + name)!;

    /// <summary>Everybody has just got up, and can do two tasks.</summary>
    private void Save(int neighbours)
    {
        NewGame.SkipTutorial();
        NoGifts();
        var map = GridMap.Read(Path.Combine(GameContent.Folder, "map", "village.txt"));
        // Nearest to the middle first, so the buildings stand close together around it.
        var plots = map.Plots.OrderBy(static p => p.x * p.x + p.y * p.y).ToList();
        var village = MainSceneDataEntity.Default;
        var roster = new CharactersSavedData { currentCapacity = 14 };
        var homes = AssetReferencesManager.Instance.GetAssetsByType<TaskBuilding>().Take(neighbours).ToArray();
        foreach (var kind in homes.Concat(_more.Select(Kind)))
        {
            // The first plot from which the whole building fits on free plots. First throws if
            // there is none left.
            var at = plots.First(p => PlaceableObject.CalculateCoords(p, kind.Size).All(plots.Contains));
            // Takes the covered plots out of the list, so that the next building can't overlap
            // this one.
            plots.RemoveAll(PlaceableObject.CalculateCoords(at, kind.Size).Contains);
            village.PlacedBuildingsSaveData.Add(new PlaceableObject_SaveData { DataId = kind.ID, Coord = at });
            // Buildings without a guest, such as a bench, add nobody to the roster.
            if (kind.CharacterToGive is not { } guest) continue;
            var record = new ForestCharacter
            {
                ID = guest.ID, Name = guest.DefaultName, RemainingRequestsToDo = 2, CurrentCharacterState = (int)CharacterState.OnCooldown,
            };
            roster.AddCharacter(record);
            roster.AddUnlockedCharacter(record);
        }
        // Opens each area of the map, as the plots above were chosen without regard to areas.
        foreach (var (id, _) in map.Areas)
            village.AddAreaSaveData(new GridArea_SaveData { Id = id, UnlockingState = UnlockingState.UNLOCKED });
        SaveManager.SetPersistentVariable("MainScene", "MainSceneDataEntity", village);
        SaveManager.SetPersistentVariable("MainScene", "CharactersSavedData", roster);
    }

    /// <summary>Frames of a tenth of a second, as many as it takes.</summary>
    private protected void Live(float seconds, Action? everySecond = null)
    {
        for (var frame = 0; frame < seconds * 10; frame++)
        {
            Game.Step(0.1f);
            // Called after the tenth frame of each second, so Live(600) runs 6000 frames and calls
            // it 600 times.
            if (frame % 10 == 9) everySecond?.Invoke();
        }
    }

    private protected void Wait(Func<bool> done, float limit = 300)
    {
        for (var frame = 0; !done(); frame++)
        {
            // The condition is checked before each frame. With the usual limit, the test fails
            // after 3000 frames without success.
            Assert.True(frame < limit * 10, $"It did not happen within {limit} seconds.");
            if (frame % 10 == 0) Stroke();
            Game.Step(0.1f);
        }
    }

    /// <summary>Whoever would like to be stroked, or in a picture, does nothing else.</summary>
    private static void Stroke()
    {
        // Goes through a copy, so the list may change while a neighbour is answered.
        foreach (var neighbour in Neighbours.ToArray())
        {
            if (neighbour.State == CharacterState.Pet) neighbour.OnRequestClick();
            else if (neighbour.State == CharacterState.Photo) Presentation.ScreenshotPreviewUI.Close();
        }
    }
}
