/*
 * Puts each piece of clothing on each figure in turn, draws a frame, and counts the batches and
 * atlas pages among the rectangles that VertexBatch recorded. Only figures whose sprites share one
 * page are judged, since others can't do with one batch. The recording and the sprite cache are
 * static switches, so both are set back after use.
 */
using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>
/// Counts the draw calls of dressed figures. Each figure should need only one, whatever its clothes, tools and colours are.
/// </summary>
public sealed class BatchesBenchmark : IBenchmark
{
    public string Name => "batches";
    public string Goal => "each figure is drawn in one batch with each piece of clothing, if all sprites are on the same page";

    public string Measure()
    {
        GameSetup.Register();
        using var game = new HeadlessGame(width: 1280, height: 720);
        // Nothing has to be painted, because the counts come from the recorded rectangles.
        using var canvas = new SKNoDrawCanvas(1280, 720);
        FramePainter.UsesScaledSpriteCache = false; // draws as for a graphics card, which needs no cached copies of sprites
        game.Spawn(new SceneObject("Camera") { Components = { new Camera() } });
        var pieces = Resources.Load<ClothesInventoryDatabase>("ClothesInventoryDatabase")!.AvailableClothes;
        var neighbours = Resources.Load<CharactersDatabase>("CharactersDatabase")!.Characters;
        string[] drawings = ["figure-avatar", .. neighbours.Select(static n => n.Figure)];
        var (drawn, onOnePage, faults) = (0, 0, new List<string>());
        foreach (var drawing in drawings)
        {
            var clothes = new CharacterClothesController();
            var figure = new Figure { Drawing = drawing };
            game.Spawn(new SceneObject(drawing) { Components = { figure, clothes } });
            foreach (var piece in pieces)
            {
                clothes.SetupClothes([new CharacterClothesData(piece.ClothesID, piece.ClothesCategory.ToString())]);
                // The number of drawings so far chooses the clip, so the two clips alternate from
                // piece to piece and on into the next figure.
                figure.Play(drawn % 2 == 0 ? "Build1" : FigureClips.Greet);
                var (batches, pages) = Draw();
                drawn++;
                if (pages != 1) continue;
                onOnePage++;
                if (batches != 1) faults.Add($"{drawing} in {piece.ClothesID}: {batches}");
            }
            // The figure has to go before the next one is spawned, or its rectangles would be
            // counted as well.
            figure.Owner.Destroy();
        }
        FramePainter.UsesScaledSpriteCache = true;
        // A dressed figure adds at most one fault, and only if it is on one page, so the
        // subtraction is exact: 380 on one page with 3 faults leave 377.
        var result = $"{onOnePage} of {drawn} dressed figures have all sprites on the same page, {onOnePage - faults.Count} of them need one batch";
        return faults.Count == 0 ? result : $"{result}; MORE THAN ONE BATCH: {string.Join(", ", faults.Take(5))}";

        (int Batches, int Pages) Draw()
        {
            game.Step();
            // Both names refer to the same list, which the draw call fills. Setting the property
            // to null ends the recording but keeps the list.
            var quads = VertexBatch.RecordedQuads = [];
            Loop.Draw(canvas, 1280, 720);
            VertexBatch.RecordedQuads = null;
            return (quads.Select(static q => q.Batch).Distinct().Count(), quads.Select(static q => q.Page).Distinct().Count());
        }
    }
}
