/*
 * Replays a recorded list of quads through raylib in a hidden window and returns the average
 * processor time of a frame. The window must open first, because textures can only be loaded with
 * its graphics context. Each distinct page then becomes one texture, which the drawing code looks
 * up for every quad.
 */
using Raylib_cs;

namespace Fernhallow.Bench;

/// <summary>Draws the recorded rectangles with another library, for comparison.</summary>
internal static class RaylibRenderer
{
    /// <returns>Milliseconds of processor time for a frame. Null if no window opens.</returns>
    internal static double? Measure(IReadOnlyList<DrawnQuad> quads, string folder, int frames)
    {
        // The native library is loaded at the first call into it, so a missing one shows up here
        // and gives null.
        try
        {
            Raylib.SetTraceLogLevel(TraceLogLevel.Error);
            Raylib.SetConfigFlags(ConfigFlags.HiddenWindow);
            Raylib.InitWindow(1280, 720, "raylib");
            if (!Raylib.IsWindowReady()) return null;
        }
        catch (DllNotFoundException)
        {
            return null;
        }
        var pages = quads.Select(static q => q.Page).Distinct().ToDictionary(static p => p, p =>
        {
            var texture = Raylib.LoadTexture(Path.Combine(folder, p.Name));
            Raylib.GenTextureMipmaps(ref texture);
            Raylib.SetTextureFilter(texture, TextureFilter.Trilinear);
            return texture;
        });
        var took = ProcessorTime.TimeOf(Draw, frames);
        Raylib.CloseWindow();
        return took;

        void Draw()
        {
            Raylib.BeginDrawing();
            Raylib.ClearBackground(Raylib_cs.Color.Green);
            foreach (var quad in quads)
            {
                var (page, r, c) = (pages[quad.Page], quad.Region, quad.Color);
                Rlgl.SetTexture(page.Id);
                Rlgl.Begin(DrawMode.Quads);
                // The colour is packed with alpha in the top byte, then red, green and blue:
                // 0x80FF4000 becomes 255, 64, 0, 128.
                Rlgl.Color4ub((byte)(c >> 16), (byte)(c >> 8), (byte)c, (byte)(c >> 24));
                // The corners run counter-clockwise on the screen, because raylib culls faces that
                // run the other way.
                Corner(r.Left, r.Top, quad.TopLeft);
                Corner(r.Left, r.Bottom, quad.BottomLeft);
                Corner(r.Right, r.Bottom, quad.BottomRight);
                Corner(r.Right, r.Top, quad.TopRight);
                Rlgl.End();

                void Corner(float x, float y, SkiaSharp.SKPoint at)
                {
                    // Texture coordinates go from 0 to 1, so pixel 512 of a page 2048 wide becomes
                    // 0.25.
                    Rlgl.TexCoord2f(x / page.Width, y / page.Height);
                    Rlgl.Vertex2f(at.X, at.Y);
                }
            }
            Rlgl.SetTexture(0);
            Raylib.EndDrawing();
        }
    }
}
