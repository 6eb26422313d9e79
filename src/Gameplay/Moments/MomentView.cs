namespace Fernhallow;

/// <summary>
/// Draws a moment: its objects, its small animals, and the neighbour who takes part. The table content/tables/moments.csv contains the
/// neighbour's position, and the animations are in "Animations/Moments". This object stands on the ground, at the middle of the drawing's
/// lower edge.
/// </summary>
public sealed class MomentView : Component
{
    private const float ZoomFactor = 0.5f;

    /// <summary>Half the width of a character, in world units.</summary>
    private const float HalfWidth = 0.5f;

    /// <summary>Largest distance, in world units, by which a character can be moved without a visible jump.</summary>
    private const float JumpDistance = 0.1f;

    /// <summary>If the goal of a walking character moves by more than this distance, a new path is searched.</summary>
    private const float RepathDistance = 1;

    /// <summary>World units per second. It is a little faster than the walk to work.</summary>
    private const float WalkHomeSpeed = 0.6f;

    private Animator _animator = null!; // set in OnCreated
    private SceneObject? _speaker;
    private Routine? _walkingHome;

    /// <summary>Name of the moment, such as "AcornChess", or "AcornChessQueen" after the player has bought the white queen.</summary>
    public required string Moment { get; init; }

    /// <summary>Character who takes part, or null if only small animals are there.</summary>
    public Figure? Actor { get; init; }

    public static bool Exists(string moment) => TableFile.Read("moments").Any(r => r.Text("name") == moment);

    /// <summary>Returns the bounds of a moment's whole drawing, relative to its object. They are used for taps.</summary>
    public static RectF BoundsOf(string moment)
    {
        var picture = SpriteOf(moment);
        var (pivot, size) = (picture.Pivot / picture.PixelsPerUnit, picture.Size / picture.PixelsPerUnit);
        return new RectF(new Vector2(-pivot.X, pivot.Y - size.Y), new Vector2(size.X - pivot.X, pivot.Y));
    }

    /// <summary>Returns the bounds of a moment's drawing without its transparent edges, relative to its object.</summary>
    internal static RectF VisibleBoundsOf(string moment)
    {
        var picture = SpriteOf(moment);
        return new RectF(picture.Trimmed.Min / picture.PixelsPerUnit, picture.Trimmed.Max / picture.PixelsPerUnit);
    }

    internal static Sprite SpriteOf(string moment) => Sprites.Get(RowOf(moment).Text("drawing"));

    /// <summary>Plays an animation of a moment while a dialogue is running.</summary>
    /// <param name="clip">Name of the animation, such as "SnowRabbits_Pink". It begins with the name of the moment.</param>
    internal static void PlayClip(string clip)
    {
        foreach (var picture in Scenes.FindAll<MomentView>().Where(p => clip.StartsWith(p.Moment + "_", StringComparison.Ordinal)))
            picture._animator.Play(clip);
    }

    /// <summary>Plays the small animation that follows a tap.</summary>
    public void AnswerTap() => _animator.Play(TapClipOf(Moment));

    internal static string TapClipOf(string moment) => moment + "_Tap";

    /// <summary>
    /// Returns the neighbour who comes to the moment for a dialogue. There is room for only one, so the first neighbour among the speakers
    /// comes.
    /// </summary>
    internal static CharactersData? ActorOf(NCharacterActivityData talk)
    {
        var neighbours = Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!.Characters;
        return talk.characters.Select(s => neighbours.FirstOrDefault(n => n.TarnelCharacter == s)).FirstOrDefault(static n => n != null);
    }

    protected override void OnCreated()
    {
        var row = RowOf(Moment);
        var (drawing, inTheSky) = (row.Text("drawing"), row.Text("inTheSky") == "TRUE");
        var body = new SceneObject("Body");
        // The shadow must be the last part. When parts overlap, the first one gets the tap.
        foreach (var part in Sprites.Parts(drawing).OrderBy(static p => p.Name.EndsWith("/shadow", StringComparison.Ordinal)))
            body.Children.Add(Part(part, inTheSky));
        Glows.AddGlows(body, drawing);
        body.Components.Add(_animator = new Animator { Machine = Resources.Load<AnimationMachine>("Animations/Moments") });
        Owner.Children.Add(body);
        _animator.Play(Moment);
        if (Actor != null && row.Text("actorClip").Length > 0) PlaceActor(row, new SceneObject("Actor") { Components = { Actor } }, Actor);
    }

    /// <summary>Removes crops from the moment's place, and subscribes to taps on the moment.</summary>
    protected override void OnStarted()
    {
        var (at, seen) = (Owner.Transform.WorldPosition, VisibleBoundsOf(Moment));
        if (RowOf(Moment).Text("inTheSky") != "TRUE") BackgroundRewardsController.MakeRoom(new RectF(at + seen.Min, at + seen.Max));
        if (Owner.GetAbove<NInteractionControllerBase>() is not { } tapped) return;
        tapped.onPointerDown += AnswerTap;
        tapped.OnAnswered += AnswerTap;
        if (tapped.activityController.data is NCharacterActivityData talk) tapped.onPointerDown += () => Run(Talk(talk));
    }

    /// <summary>Keeps the moment visible above the dialogue's text, and lets the neighbour who speaks appear.</summary>
    private IEnumerator<Wait> Talk(NCharacterActivityData talk)
    {
        yield return Wait.Seconds(0.1f); // gives the dialogue time to start; some taps start none, and then the game state doesn't change
        if (!GameStates.Is(GameState.Story)) yield break;
        _walkingHome?.Stop(); // stops the neighbour's walk home, because the neighbour takes part in this dialogue, too
        if (_speaker.Alive()) yield break;
        using var near = ZoomIn();
        if (near != null) yield return Wait.Seconds(ZoomFactor);
        using var view = Listen(CameraController.instance.OrNull(), c => c.LiftAboveWords(Owner.Transform.WorldPosition),
            static c => c.LiftAboveWords(null), whileEnabled: true);
        ShowSpeaker(talk);
        yield return Wait.Until(static () => !GameStates.Is(GameState.Story));
    }

    /// <summary>
    /// Moves the camera closer if the view is zoomed out, or if a part of the moment or its speaker is outside the view. The camera moves
    /// back when the result is disposed. Null if the camera needn't move.
    /// </summary>
    private Subscription? ZoomIn()
    {
        if (CameraController.instance.OrNull() is not { } camera) return null;
        var (from, zoom, usual) = (camera.CameraPosition, camera.CameraZoom, camera.CameraSettingsSO.GameplayCameraZoom);
        var hidden = OverflowOf(camera.MainCamera.View);
        if (zoom <= usual && hidden == Vector2.Zero) return null;
        var there = zoom > usual ? Owner.Transform.WorldPosition : camera.VirtualCamera.ClampPosition(from) + hidden;
        return Listen(() => Look(there, MathF.Min(zoom, usual)), () => Look(from, zoom), whileEnabled: true);

        void Look(Vector2 at, float size)
        {
            if (!camera.Alive()) return;
            camera.ZoomCamera(size, ZoomFactor);
            camera.MoveToTarget(at, ZoomFactor, ZoomFactor);
        }
    }

    /// <summary>
    /// Returns how far the moment and its speaker reach out of the view. The dialogue's text can still cover a part of them.
    /// </summary>
    private Vector2 OverflowOf(RectF view)
    {
        var (row, place, room) = (RowOf(Moment), Owner.Transform.WorldPosition, VisibleBoundsOf(Moment));
        var speaker = row.Text("actorClip").Length > 0 ? row.Float("actorX") : 0;
        var (left, right) = (MathF.Min(room.Min.X, speaker - HalfWidth), MathF.Max(room.Max.X, speaker + HalfWidth));
        return new Vector2(MathF.Max(0, place.X + right - view.Max.X) - MathF.Max(0, view.Min.X - place.X - left),
            MathF.Max(0, place.Y + room.Max.Y - view.Max.Y));
    }

    /// <summary>
    /// Shows a copy of the neighbour who speaks. After the dialogue, the copy walks back to the place of the real neighbour.
    /// </summary>
    private void ShowSpeaker(NCharacterActivityData talk)
    {
        var (row, village) = (RowOf(Moment), CharactersManager.Instance);
        if (village == null || ActorOf(talk) is not { } speaker || row.Text("actorClip").Length == 0) return;
        var copy = (_speaker = VisitorTemplate.ComposeDouble(speaker)).Get<CharacterAnimatorController>()!;
        PlaceActor(row, _speaker, copy.Figure);
        copy.ActivateAppearParticle(0, () => copy.Figure.Play(ClipOf(row)));
        _walkingHome = Run(WalkHome(copy, village.GetCharacterRequestByID(speaker.ID)?.AnimatorController));
    }

    /// <summary>
    /// Lets the copy of a neighbour walk to the real neighbour, and then shows the real neighbour again. If a window opens meanwhile, the
    /// rest of the walk is skipped.
    /// </summary>
    private IEnumerator<Wait> WalkHome(CharacterAnimatorController copy, CharacterAnimatorController? neighbour)
    {
        using var visit = Listen(() => neighbour?.IsReplacedByDouble = true, () =>
        {
            if (neighbour.Alive())
            {
                neighbour.IsReplacedByDouble = false;
                if (Vector2.Distance(neighbour.Owner.Transform.WorldPosition,
                    copy.Owner.Transform.WorldPosition) > JumpDistance) neighbour.ShowCloud();
            }
            copy.Owner.Destroy();
        }, whileEnabled: true);
        yield return Wait.Until(static () => !GameStates.Is(GameState.Story));
        copy.PlayWalkingAnimation(false);
        var place = copy.Owner.Transform;
        Queue<Vector2> path = [];
        for (Vector2? goal = null; neighbour.Alive() && GameStates.Current == GameState.Free;)
        {
            var (here, there, step) = (place.WorldPosition, GoalOf(neighbour), WalkHomeSpeed * copy.Figure.Pace * Time.Delta);
            if (goal is not { } known || Vector2.Distance(known, there) > RepathDistance)
                (goal, path) = (there, new Queue<Vector2>(SnuvelPathfinding.Instance?.FindStreets(here, there) ?? []));
            while (path.TryPeek(out var reached) && Vector2.Distance(here, reached) <= step) path.Dequeue();
            var rest = (path.TryPeek(out var corner) ? corner : neighbour.Owner.Transform.WorldPosition) - here;
            if (rest.Length() <= step) break;
            if (MathF.Abs(rest.X) > step) copy.Figure.LooksLeft = rest.X < 0;
            place.WorldPosition += Vector2.Normalize(rest) * step;
            place.Depth = place.Position.Y;
            yield return Wait.Frame;
        }
    }

    /// <summary>Returns the position of a neighbour, or of the building to which the neighbour is walking.</summary>
    private static Vector2 GoalOf(CharacterAnimatorController neighbour) =>
        neighbour.Owner.Get<CharacterRequest>() is { State: CharacterState.GoingToRequest, CurrentBuildingForRequest: { } goal }
            ? goal.BuildingObject.Owner.Transform.WorldPosition - new Vector2(0, IsoGrid.CellHeight)
                : neighbour.Owner.Transform.WorldPosition;

    private void PlaceActor(TableRow row, SceneObject actor, Figure figure)
    {
        var at = new Vector2(row.Float("actorX"), row.Float("actorY"));
        (actor.Transform.Position, actor.Transform.Depth) = (at, at.Y);
        Owner.Children.Add(actor);
        figure.LooksLeft = row.Text("actorLooksLeft") == "TRUE";
        figure.Play(ClipOf(row));
    }

    /// <summary>Returns the name of the animation that the neighbour plays.</summary>
    /// <param name="row">Row of the moment in moments.csv.</param>
    internal static string ClipOf(TableRow row) => "char_action_" + row.Text("actorClip");

    private static TableRow RowOf(string moment) => TableFile.Read("moments").FirstOrDefault(r => r.Text("name") == moment)
        ?? throw new KeyNotFoundException($"moments.csv has no line for \"{moment}\".");

    /// <summary>Creates a part of the drawing. Animations rotate its child "Turn", which is placed at the part's joint.</summary>
    private static SceneObject Part(Sprite picture, bool inTheSky)
    {
        var name = picture.Name[(picture.Name.IndexOf('/') + 1)..];
        var toJoint = picture.ToLocal(picture.Joints.GetValueOrDefault(name, picture.Pivot));
        var sprite = new SpriteRenderer
        {
            Sprite = picture, Light = Lights.Lamps, Lit = !name.StartsWith("light-", StringComparison.Ordinal),
        };
        if (name == "shadow") sprite.SortingLayer = SceneryLayers.Shadows;
        else if (inTheSky) sprite.SortingLayer = SceneryLayers.Overhead;
        var shown = new SceneObject("Sprite") { Position = -toJoint, Components = { sprite } };
        return new SceneObject(name) { Position = toJoint, Children = { new SceneObject("Turn") { Children = { shown } } } };
    }
}
