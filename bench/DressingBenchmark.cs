/*
 * Dresses one neighbour in two complete outfits by turns and times the changes. The average
 * includes the game step after each change, while the worst value covers only SetupClothes.
 */
using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>Measures how long it takes to put a complete outfit on a neighbour.</summary>
public sealed class DressingBenchmark : IBenchmark
{
    private const int Rounds = 200;

    public string Name => "dressing";
    public string Goal => "a neighbour changes all its clothes in under 1 ms";

    public string Measure()
    {
        GameSetup.Register();
        using var game = new HeadlessGame();
        var clothes = new CharacterClothesController();
        game.Spawn(new SceneObject("bear") { Components = { new Figure { Drawing = "figure-bear" }, clothes } });
        var wardrobe = Resources.Load<ClothesInventoryDatabase>("ClothesInventoryDatabase")!;
        // Outfit 0 takes the second piece of each category and outfit 1 the third, so they differ
        // everywhere. ElementAt throws if a category has fewer than three pieces that neighbours
        // can wear.
        var outfits = Enumerable.Range(0, 2).Select(i => wardrobe.AvailableClothes
            .Where(static c => c.Availabilty != ClothesAvailabilty.OnlyAvatar).GroupBy(static c => c.ClothesCategory)
            .Select(g => new CharacterClothesData(g.ElementAt(i + 1).ClothesID, g.Key.ToString())).ToList()).ToArray();
        foreach (var outfit in outfits) clothes.SetupClothes(outfit); // loads all sprites before the measurement
        var worst = 0d;
        var began = Stopwatch.GetTimestamp();
        for (var i = 0; i < Rounds; i++)
        {
            var each = Stopwatch.GetTimestamp();
            // The warm-up ended with outfit 1, so even round 0, which puts on outfit 0, changes
            // all pieces.
            clothes.SetupClothes(outfits[i % 2]);
            worst = Math.Max(worst, Stopwatch.GetElapsedTime(each).TotalMilliseconds);
            game.Step();
        }
        return $"{Stopwatch.GetElapsedTime(began).TotalMilliseconds / Rounds:0.000} ms including the next frame, at most {worst:0.00} ms without it";
    }
}
