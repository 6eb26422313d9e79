/*
 * Checks what happens when the village grows: payment, signs, hidden rewards, camera, paths and
 * decorations. Most tests open an area through GridAreas_StateController without a transition and
 * let the game run until the change has settled. The village begins with one open area, so the
 * count is 2 after the first unlock, and the areas are offered in the order Area_01, Area_03,
 * Area_04. Where just the effect of an open area matters, the tests set its state directly and
 * skip the controller.
 */
namespace Fernhallow.Tests;

public sealed class AreaTests : VillageGame
{
    private static GridAreas_StateController Areas => GridAreas_StateController.Instance;

    [Fact]
    public void An_area_is_paid_once_although_the_button_is_pressed_twice()
    {
        Money.AddCoins(1000);
        var window = Show<ExpandForestUI>(WindowIDs.EXPAND_FOREST_WINDOW_ID);
        window.TryExpandForest();
        window.TryExpandForest();
        Game.Run(5);
        // The area costs 300, so 700 of the 1000 coins remain. A second payment would leave 400.
        Assert.Equal((700, 2), (Money.Coins, Areas.UnlockedAreasCount));
    }

    [Fact]
    public void An_area_also_opens_during_another_transition()
    {
        var done = 0;
        Game.Run(4); // waits for the end of the leaf transition
        // Occupies the overlay with a transition of its own. The result has to be true, or the
        // unlock below wouldn't meet a running transition at all.
        Assert.True(ScreenEffectsManager.Instance.OverlayTransitionIn(null));
        Areas.UnlockArea("Area_01", showTransition: true, () => done++);
        // Waits for the callback, which must arrive even though the overlay was busy. Otherwise
        // the caller would wait forever.
        Game.RunUntil(() => done > 0);
        Game.Run(3);
        Areas.UnlockArea("Area_03", showTransition: true, () => done++);
        Game.RunUntil(() => done > 1);
        Assert.Equal(3, Areas.UnlockedAreasCount);
        Assert.Equal("Area_04", Areas.GetNextAreaToUnlock()!.Id);
    }

    [Fact]
    public void Only_the_next_area_has_a_sign_and_a_tap_on_it_offers_the_area()
    {
        Game.Run(4);
        Assert.Equal("Area_01", VisibleSigns());
        // Aims half a unit above the position of the sign, to hit its board.
        Game.Tap(Camera.Main!.ToScreen(Sign("Area_01").Owner.Position + new Vector2(0, 0.5f)));
        Game.Run(0.5f);
        Assert.True(Menu.IsWindowShowing(WindowIDs.EXPAND_FOREST_WINDOW_ID));
        Menu.GoBack();
        Areas.UnlockArea("Area_01", showTransition: false, null);
        Game.Run(6);
        Assert.Equal("Area_03", VisibleSigns());
        Restart();
        Assert.Equal("Area_03", VisibleSigns());

        static AreaSign Sign(string area) => Scenes.FindAll<AreaSign>().First(s => s.Area.Id == area);
        // Signs of other areas exist as well but are scaled to zero, so the scale decides what
        // counts as visible.
        static string VisibleSigns() => string.Join(
            ' ', Scenes.FindAll<AreaSign>().Where(static s => s.Owner.Transform.Scale != Vector2.Zero).Select(static s => s.Area.Id));
    }

    [Fact]
    public void The_hidden_reward_of_a_new_area_has_a_hint_and_can_be_taken_once()
    {
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        Areas.UnlockArea("Area_01", showTransition: false, null);
        // Gives the hint of the first area time to pass, so that it can't be mistaken for the
        // hints checked below.
        Game.Run(15);
        Assert.Equal(Localization.Get("Expand_Area_03"),
            Show<ExpandForestUI>(WindowIDs.EXPAND_FOREST_WINDOW_ID).Rumour.Text);
        Menu.GoBack();
        // Reads the amount from the table, so a new balance there doesn't break the test.
        var jar = TableFile.Read("area-finds").Single(static r => r.Text("area") == "Area_04").Int("coins");
        // Zero coins stand for an area whose hidden reward is a gift. The other area hides a jar
        // with the amount from the table.
        foreach (var (area, coins) in (ReadOnlySpan<(string, int)>)[("Area_03", 0), ("Area_04", jar)])
        {
            Areas.UnlockArea(area, showTransition: false, null);
            Game.Run(5);
            Assert.Equal(Localization.Get("Hint_" + area), hint.Text);
            if (area == "Area_03")
            {
                Restart(); // restarts before the player has read the hint
                Game.Run(5);
                // The restart has built a new hint board, so the old reference must be replaced
                // before it is read again.
                hint = Scenes.The<PassingHint>()!.Board.textDialogue;
                Assert.Equal(Localization.Get("Hint_" + area), hint.Text);
                Find().MoveIntoView();
                Game.Run(3);
            }
            else Game.Run(18); // waits until the camera has returned from the hidden reward, which can still be tapped then
            Game.SaveScreenshot(area);
            var wardrobe = ClothesInventoryController.Instance;
            var pieces = StoreClothesController.Instance.ClotheBoxesDataDict["GiftBox"].Clothes;
            // Leaves two rare pieces of the gift box out and gives the player the others, so the
            // gift has to be one of these two. In the second round the jar brings coins only, and
            // the piece from the first round still satisfies the check.
            var missing = pieces.Where(static c => c.Rarity.RarityType == Rarity.Rare).Take(2).ToArray();
            foreach (var piece in pieces.Except(missing)) wardrobe.AddClothesToInventory(piece.ClothesID, 1, NewClothes: false);
            Game.Tap(Camera.Main!.ToScreen(Find().Owner.Position + new Vector2(0, 0.2f)));
            Game.Run(0.1f);
            // The suitcase opens for the gift and stays closed for the jar: (0, true) in Area_03
            // and (jar, false) in Area_04.
            Assert.Equal((coins, coins == 0), (Money.Coins, Menu.IsWindowShowing(WindowIDs.SUITCASE_BFD_WINDOW_ID)));
            // the gift is a piece that the player doesn't own
            Assert.Single(missing, c => wardrobe.GetInventoryAmountByID(c.ClothesID) == 1);
            Menu.GoBack();
            Game.Run(1);

            HiddenReward Find() => Scenes.FindAll<HiddenReward>().Single(f => f.Area == area);
        }
        Restart();
        Game.Run(1);
        Assert.Equal((jar, false), (Money.Coins, Scenes.FindAll<HiddenReward>().Any(static f => f.Area is "Area_03" or "Area_04")));
    }

    [Fact]
    public void The_sign_of_each_area_can_be_moved_where_no_button_covers_it()
    {
        PlaceBuilding(BuildingIds.NoticeBoard, new Vector3Int(3, 0));
        PlaceBuilding(BuildingIds.ClothesStore);
        Game.Run(4);
        // Ends when no area is left to open, so the sign of every area gets its turn while the
        // village grows.
        while (Areas.GetNextAreaToUnlock() is { } next)
        {
            var sign = Scenes.FindAll<AreaSign>().First(s => s.Area == next).Owner.Position + new Vector2(0, 0.5f);
            foreach (var zoom in (float[])[1.8f, 4, 5.4f])
            {
                var camera = CameraController.instance;
                camera.SetStaticZoom(zoom);
                // Centres the view on the sign, the most a player can do to move it away from the
                // buttons. Nothing of the interface may lie over it there, at any of the three
                // zooms.
                camera.SetStaticPosition(sign);
                Game.Run(0.1f);
                Game.SaveScreenshot($"price-{next.Id}-{zoom}");
                var place = Camera.Main!.ToScreen(sign);
                Assert.True(EventSystem.HitsAt(place).Count == 0,
                    $"{next.Id} at {place}, zoom {zoom}: {EventSystem.HitsAt(place).FirstOrDefault()?.Name}");
            }
            Areas.UnlockArea(next, showTransition: false, null);
            Game.Run(6);
        }
    }

    [Fact]
    public void The_camera_shows_a_new_area_and_then_returns_to_its_old_view()
    {
        Game.Run(4);
        var rig = CameraController.instance.VirtualCamera;
        var before = (rig.Position, Zoom: rig.OrthographicSize);
        Areas.UnlockArea("Area_01", showTransition: false, null); // unlocks the first area, whose sign is already visible
        Game.RunUntil(static () => Areas.UnlockedAreasCount == 2);
        // A smaller orthographic size shows less of the world, so this means that the camera has
        // moved closer.
        Assert.True(rig.OrthographicSize < before.Zoom);
        // removes the hidden reward, because the camera would show the reward and return later
        HiddenReward.In(GridController.Instance.GetGridAreaById("Area_01"))?.Owner.Destroy();
        Game.Run(5);
        Assert.Equal(before, (rig.Position, rig.OrthographicSize));

        // Opens this area ahead of Area_03. The controller accepts any area by its id, even if
        // another one is offered next.
        Areas.UnlockArea("Area_04", showTransition: false, null);
        Game.RunUntil(static () => Areas.UnlockedAreasCount == 3);
        Game.Run(5);
        Assert.True(rig.OrthographicSize < before.Zoom); // the camera stays near the jar in this area
        var jar = Scenes.FindAll<HiddenReward>().Single(static f => f.Area == "Area_04");
        Game.Tap(Camera.Main!.ToScreen(jar.Owner.Position + new Vector2(0, 0.2f)));
        Game.Run(4);
        // Taking the jar is what lets the camera go back to the old zoom.
        Assert.Equal((jar.Coins, before.Zoom), (Money.Coins, rig.OrthographicSize));

        Areas.UnlockArea("Area_03", showTransition: false, null);
        Game.RunUntil(static () => Areas.UnlockedAreasCount == 4);
        rig.Position += new Vector2(1, 0); // the player drags the map during the zoom
        var dragged = rig.Position;
        Game.Run(5);
        // The zoom still returns to its old value, but the position stays where the player has
        // dragged it. Restoring both would pull the map out of the player's hand.
        Assert.Equal((dragged, before.Zoom), (rig.Position, rig.OrthographicSize));
    }

    [Fact]
    public void An_area_that_opens_while_a_building_is_placed_shows_its_plots()
    {
        Money.AddCoins(80);
        Buy("lumberjack.building");
        var area = GridController.Instance.GetGridAreaById("Area_01");
        // Changes the state of the area itself, without payment or transition, while the
        // lumberjack is still being placed.
        area.SetUnlockingState(UnlockingState.UNLOCKED);
        Game.Run(0.5f);
        Assert.Equal(1, area.Owner.Get<TileLayer>()!.Opacity);
    }

    [Fact]
    public void Paths_lead_through_an_area_as_soon_as_it_is_open()
    {
        var paths = SnuvelPathfinding.Instance!;
        var (door, newArea) = (new Vector3Int(2, -1), new Vector3Int(6, -1));
        Assert.Equal(new Vector3Int(2, 2), paths.FindCoordsPath(door, new Vector3Int(2, 2))[^1]);
        // A cell that can't be reached gives an empty path, not null.
        Assert.Empty(paths.FindCoordsPath(door, newArea));
        Assert.Empty(paths.FindCoordsPath(door, new Vector3Int(0, 0))); // there is no path to the cell on which the great tree stands

        GridAreas_StateController.Instance.UnlockArea("Area_01", showTransition: false, null);
        Game.Run(5);
        var path = paths.FindCoordsPath(door, newArea);
        // The path includes both ends: from x = 2 to x = 6 in the same row makes five cells, so it
        // must be straight.
        Assert.Equal((door, newArea, 5), (path[0], path[^1], path.Count));
        Assert.Equal(IsoGrid.Corner(6, -1), SnuvelPathfinding.ConvertCoordsToWorldPositions(path)[^1]);
    }

    [Fact]
    public void A_decoration_appears_with_its_area_and_disappears_when_the_next_area_opens()
    {
        var (one, two) = (new SceneObject("one"), new SceneObject("two"));
        Areas.ElementsByUnlockedAreas.AddRange([new ElementsByUnlockedAreas(1, [one]), new ElementsByUnlockedAreas(2, [two])]);
        // A group is shown only at exactly its own count. With two open areas the second group
        // replaces the first, and with three neither remains.
        foreach (var (count, shown) in (ReadOnlySpan<(int, (bool, bool))>)[(2, (false, true)), (3, (false, false))])
        {
            Areas.UnlockArea(Areas.GetNextAreaToUnlock()!, showTransition: false, null);
            Game.RunUntil(() => Areas.UnlockedAreasCount == count);
            Assert.Equal(shown, (one.Active, two.Active));
        }
    }

    [Fact]
    public void Hidden_decorations_reappear_at_the_same_points()
    {
        var template = new Template("Tests/Flower", static () => new SceneObject("Flower"));
        var spawner = new Grid_PrefabSpawner
        {
            Prefabs = [new Grid_Prefab("a", template), new Grid_Prefab("none", template, 0.05f), new Grid_Prefab("b", template)],
            RandomPoints = [.. Enumerable.Range(0, 100).Select(static i => new Vector2(i, 0))],
        };
        var meadow = Game.Spawn(new SceneObject("Meadow") { Components = { spawner } });
        // The X of each point equals its index, so these are the indexes of the points in use: 0
        // to 7 and 32 to 39, sixteen in all.
        int[] expected = [0, 1, 2, 3, 4, 5, 6, 7, 32, 33, 34, 35, 36, 37, 38, 39];
        Assert.Equal(expected, Places());
        meadow.Active = false;
        // Hiding the meadow empties the list, so the decorations are spawned anew afterwards and
        // must choose the same points again.
        Assert.Empty(spawner.SpawnedList);
        meadow.Active = true;
        Assert.Equal(expected, Places());

        IEnumerable<int> Places() => spawner.SpawnedList.Select(static s => (int)s.Transform.WorldPosition.X);
    }

    [Fact]
    public void Random_points_lie_in_the_polygon_outside_of_its_hole_and_apart_from_each_other()
    {
        // The square measures 8 by 8 and the hole 2 by 2, which leaves an area of 60 for the
        // points.
        Vector2[] square = [new(0, 0), new(8, 0), new(8, 8), new(0, 8)], hole = [new(3, 3), new(5, 3), new(5, 5), new(3, 5)];
        var points = Scatter(3);
        Assert.InRange(points.Count, 40, 128);
        Assert.All(points, p => Assert.True(p is { X: > 0 and < 8, Y: > 0 and < 8 } && !(p is { X: > 3 and < 5, Y: > 3 and < 5 })));
        // Compares each point with those before it, so every pair is checked once and no point is
        // compared with itself.
        Assert.All(points.Index(), p => Assert.All(
            points.Take(p.Index), other => Assert.True(Vector2.Distance(p.Item, other) >= Grid_PrefabSpawner.MIN_POINTS_DISTANCE)));
        // The same seed has to repeat the points exactly, and another seed has to change them.
        Assert.Equal(points, Scatter(3));
        Assert.NotEqual(points, Scatter(4));

        IReadOnlyList<Vector2> Scatter(int seed) =>
            new Grid_PrefabSpawner { Seed = seed, PolygonCollider = square, ExclusionCollider = hole }.ScatterPoints().RandomPoints;
    }

    [Fact]
    public void Each_new_area_replaces_the_decoration_of_the_previous_area()
    {
        for (var open = 1; open < 6; open++)
        {
            Areas.GetNextAreaToUnlock()!.SetUnlockingState(UnlockingState.UNLOCKED);
            var shown = Areas.ElementsByUnlockedAreas.Where(static g => g.elementsToActivate[0].Active).ToList();
            // After the first unlock two areas are open, so the group for 2 must be the only one
            // shown. This continues up to the group for 6, and a gap or an overlap between groups
            // fails the test.
            Assert.Equal([open + 1], shown.Select(static g => g.unlockedCount));
        }
    }
}
