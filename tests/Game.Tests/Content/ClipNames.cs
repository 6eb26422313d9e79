/*
 * Looks up in the loaded content what the tables and the clips of the figure refer to by name.
 * FindErrors first goes from the buildings to their clips, then through the tracks and calls
 * inside the clips, and finally from the characters to their clips and pictures. Errors inside a
 * clip get their place in Figure.txt from Place.
 */
namespace Fernhallow.Tests;

/// <summary>Checks that every task at a building has a clip, and that the sprites, moods and emotions in clips exist.</summary>
public sealed class ClipNames : IContentCheck
{
    /// <summary>
    /// Being listed here isn't enough: an emotion also needs a drawing with at least one part, such
    /// as "emotion-joy" for "Joy".
    /// </summary>
    private static readonly HashSet<string> _emotions = ["Joy", "Star", "Sad", "Impact", "Flowers"];

    public IEnumerable<string> FindErrors()
    {
        var machine = Resources.Load<AnimationMachine>("Animations/Figure")!;
        foreach (var row in TableFile.Read("buildings"))
        {
            // A building without an animation needs no clip.
            if (row.Text("animation") is not { Length: > 0 } work) continue;
            // The name of a clip ends with the number of the place at which the neighbour works or rests. Other buildings play a clip
            // without a number.
            string[] clips = row.Text("kind") switch { "Rest" => [work + 1, work + 2, work + 3], "Task" => [work + 1], _ => [work] };
            foreach (
                var clip in clips.Where(c => machine.Find(c) == null)) yield return $"{row.SourceLocation}: there is no clip \"{clip}\"";
        }
        foreach (var state in machine.States)
        {
            foreach (var (path, property, keys) in state.Clip.Tracks)
            {
                // Keys without a word are skipped, as they name nothing that could be missing.
                foreach (var word in keys.Select(static k => k.Word ?? "").Where(static w => w.Length > 0))
                {
                    // The property decides what a word means: in a sprite track it must be a
                    // picture, and in any other track a mood.
                    var known = property == AnimatedProperty.Sprite ? Sprites.Find(word) != null : Figure.Moods.Contains(word);
                    if (!known) yield return $"{Place(state)}: there is no \"{word}\" for {path}";
                }
            }
            foreach (var call in state.Clip.Calls.Where(static c => c is { Operation: "PlayEmotion", Text.Length: > 0 }))
            {
                var known = _emotions.Contains(call.Text) && Sprites.Parts("emotion-" + call.Text.ToLowerInvariant()).Count > 0;
                if (!known) yield return $"{Place(state)}: there is no emotion \"{call.Text}\"";
            }
        }
        foreach (var animal in Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!.Characters)
        {
            var place = SourceFiles.Line("characters.csv", animal.ID);
            foreach (var (clip, _) in animal.Animations.Animations)
            {
                if (machine.Find(clip) == null) yield return $"{place}: there is no clip \"{clip}\"";
            }
            // The second part of the ID names the pictures: "a.b" needs "icon-likes-b" and
            // "icon-fears-b". An ID must therefore contain a dot.
            var name = animal.ID.Split('.')[1];
            foreach (var sprite in (string[])["icon-likes-" + name, "icon-fears-" + name])
            {
                if (Sprites.Find(sprite) == null) yield return $"{place}: there is no picture \"{sprite}\"";
            }
        }
    }

    private static string Place(AnimationState state) => SourceFiles.Line("Figure.txt", "state " + state.Name);
}
