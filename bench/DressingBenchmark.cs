using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>What it costs to put a whole outfit on a neighbour.</summary>
public sealed class DressingBenchmark : IBenchmark
{
    private const int Rounds = 200;

    public string Name => "dressing";
    public string Goal => "a neighbour changes all its clothes: under 1 ms";

    public string Measure()
    {
        GameSetup.Register();
        using var game = new HeadlessGame();
        var clothes = new CharacterClothesController();
        game.Spawn(new SceneObject("bear") { Components = { new Figure { Drawing = "figure-bear" }, clothes } });
        var wardrobe = Resources.Load<ClothesInventoryDatabase>("ClothesInventoryDatabase")!;
        var outfits = Enumerable.Range(0, 2).Select(i => wardrobe.AvailableClothes
            .Where(static c => c.Availabilty != ClothesAvailabilty.OnlyAvatar).GroupBy(static c => c.ClothesCategory)
            .Select(g => new CharacterClothesData(g.ElementAt(i + 1).ClothesID, g.Key.ToString())).ToList()).ToArray();
        foreach (var outfit in outfits) clothes.SetupClothes(outfit); // the pictures are there by then
        var worst = 0d;
        var began = Stopwatch.GetTimestamp();
        for (var i = 0; i < Rounds; i++)
        {
            var each = Stopwatch.GetTimestamp();
            clothes.SetupClothes(outfits[i % 2]);
            worst = Math.Max(worst, Stopwatch.GetElapsedTime(each).TotalMilliseconds);
            game.Step();
        }
        return $"{Stopwatch.GetElapsedTime(began).TotalMilliseconds / Rounds:0.000} ms with the frame after it, {worst:0.00} ms at worst";
    }
}
