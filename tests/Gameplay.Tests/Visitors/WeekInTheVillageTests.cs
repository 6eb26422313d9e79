/*
 * Plays seven village days in one test, and damages the running state on purpose between stretches
 * of play. Each day has four stretches, and CheckNeighbours runs as the callback of Live during
 * them. After the first three stretches a building is moved, the clock is shifted or everyone is
 * sent to rest; the day then ends with a restart. The idle records carry over from one check to
 * the next within a day, while the goods and rest counters run over the whole week and are judged
 * at the end.
 */
using System.Globalization;

namespace Fernhallow.Tests;

/// <summary>
/// Simulates seven days with all neighbours. The environment variable MINUTES sets how many minutes of each day are played. The default is
/// 6; with 60 the test takes very long.
/// </summary>
public sealed class WeekInTheVillageTests()
    : SettledVillage(SavedVillage.NeighbourCount, "bench.rest", "bench.rest", "tent.rest", "pool.rest", "treehouse.rest", "clothes.store")
{
    private const int MaxIdleSeconds = 300; // Long enough for a task of two minutes that starts again because the clock was set back.

    /// <summary>
    /// Keyed by character ID; holds what the last check saw and how many checks in a row have seen
    /// the same.
    /// </summary>
    private readonly Dictionary<string, (Vector2 Place, CharacterState Task, int Seconds)> _idleNeighbours = [];
    private readonly int _minutes = int.Parse(Environment.GetEnvironmentVariable("MINUTES") ?? "6", CultureInfo.InvariantCulture);
    private int _goodsCount;
    private int _restCount;

    [Fact]
    public void Neighbours_keep_working_after_restarts_and_moved_houses_and_clock_changes()
    {
        for (var day = 1; day <= 7; day++)
        {
            CharacterRequest.OnResourceSpawned += (_, _) => _goodsCount++;
            CharacterRequest.OnRestRequest += () => _restCount++;
            for (var part = 0; part < 4; part++)
            {
                // Four parts of a quarter of the minutes each: with 6 minutes, 90 seconds plus up
                // to 20 random ones. Nothing is disturbed after the last part, so the restart
                // follows plain play.
                Live(_minutes * 15 + Dice.Float(0, 20), CheckNeighbours); // the random length lets every restart interrupt something else
                if (part == 0) Move(Dice.Pick(MainScene.PlacedBuildings.Where(static b => b.ActivityBuilding != null).ToList()));
                else if (part == 1) Game.Clock.Advance(TimeSpan.FromHours(day % 2 == 0 ? -1 : 1));
                else if (part == 2) RestCharactersController.Instance!.MakeAllCharactersRest();
            }
            Restart(killed: day % 2 == 0, before: () => Game.Clock.JumpTo(new DateTime(2026, 5, 1, 9, 30, 0).AddDays(day)));
            // Without this, a neighbour loaded at its old place would carry on yesterday's idle
            // count.
            _idleNeighbours.Clear();
            Assert.Equal(TableFile.Read("characters").Count, Neighbours.Count);
        }
        // With the default of 6 minutes, more than 420 goods are needed.
        Assert.True(_goodsCount > 7 * _minutes * 10, $"Only {_goodsCount} goods were made.");
        Assert.True(_restCount > Neighbours.Count, $"Only {_restCount} rests.");
    }

    /// <summary>
    /// Asserts that no neighbour stands still without a reason, that no spot is taken twice, and that exactly the cells with neighbours are
    /// marked.
    /// </summary>
    private void CheckNeighbours()
    {
        foreach (var neighbour in Neighbours)
        {
            var (id, place) = (neighbour.CharacterID, neighbour.Owner.Transform.WorldPosition);
            // All other states count as one, so a neighbour that flips between them on the spot
            // still counts as idle. Starting or ending a request or a rest resets the count.
            var task = neighbour.State is CharacterState.DoingRequest or CharacterState.Resting ? neighbour.State : CharacterState.None;
            // The comparison relies on the order of the enum: Photo and the states after it count
            // as waiting for the player.
            var waitsForPlayer = neighbour.State >= CharacterState.Photo
                || neighbour.State == CharacterState.NeedsRest && !Requests.IsRestStationAvailable();
            // The first sighting gives 0 and each unchanged check adds 1, so the limit of 300 is
            // reached at the 301st equal check in a row.
            var seconds = !waitsForPlayer && _idleNeighbours.TryGetValue(id, out var last) && (last.Place, last.Task) == (place, task)
                ? last.Seconds + 1 : 0;
            _idleNeighbours[id] = (place, task, seconds);
            Assert.True(seconds < MaxIdleSeconds,
                $"{id} has stood at {place} for {seconds} seconds: {neighbour.State}, {neighbour.request}.");
            Assert.True(neighbour.AnimatorController!.IsAppearing || neighbour.AnimatorController.VisualObject.ActiveInScene,
                $"{id} can't be seen.");
        }
        var spots = Neighbours.Select(static n => n.InteractionSpot).OfType<InteractionSpot>().ToList();
        Assert.Equal(spots.Count, spots.Distinct().Count());
        var workshops = Neighbours.Select(static n => n.CurrentBuildingForRequest)
            .Where(static b => b?.BuildingData is TaskBuilding).ToList();
        Assert.Equal(workshops.Count, workshops.Distinct().Count());

        var avatar = GridController.GetWorldPositionToCoord(AvatarManager.Instance.Avatar!.Transform.WorldPosition);
        // The avatar marks its cell with the same flag as the neighbours, so its cell must be
        // expected too.
        var standing = Neighbours.Select(static n => n.MarkedCell).OfType<Vector3Int>().Append(avatar).ToHashSet();
        var marked = GridController.Instance.MyTilemap.Values
            .Where(static t => (t.Content & PlaceableContents.Visitor) != 0).Select(static t => t.Coord).ToHashSet();
        // Both directions are needed: the first finds marks left behind, the second finds occupied
        // cells without a mark.
        Assert.Empty(marked.Except(standing));
        Assert.Empty(standing.Except(marked));
        foreach (var building in MainScene.PlacedBuildings)
        {
            if (building.ActivityBuilding is not { } activity) continue;
            Assert.InRange(activity.WaitingInteractions, 0, 3);
            // InteractingSpots must hold just the spots nobody has taken: with three spots and one
            // taken, two must remain.
            var taken = spots.Count(s => s.Owner.Parent == building.Owner);
            Assert.Equal(building.Owner.GetBelow<InteractionSpot>().Count, activity.InteractingSpots.Count + taken);
        }
    }

    private void Move(BuildingObject building)
    {
        // The null callbacks below suspend the checks while the building is being moved.
        building.EnterBuildingMode(true);
        Live(2, null);
        Builder.SetCoordPosition(Dice.Pick(Builder.GetAvailableCoordsForContent(building.CurrentSize, building.ContentMask)!));
        Live(1, null);
        Builder.ConfirmPlacing();
        Menu.MenuSystem.CloseAll();
    }
}
