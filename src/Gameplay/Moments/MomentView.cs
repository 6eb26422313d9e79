namespace Fernhallow;

/// <summary>
/// What is seen of a moment: its props and small guests, and the neighbour who takes part. "content/tables/moments.csv" says where the
/// neighbour is, "Animations/Moments" how everything moves. Its object stands on the ground, in the middle of the drawing's foot.
/// </summary>
public sealed class MomentView : Component
{
    private const float ZoomFactor = 0.5f;

    /// <summary>Of somebody who stands there, from the middle.</summary>
    private const float HalfWidth = 0.5f;

    /// <summary>From here to there nobody sees a jump.</summary>
    private const float JumpDistance = 0.1f;

    /// <summary>Whose goal has moved so far looks for a new way.</summary>
    private const float RepathDistance = 1;

    /// <summary>Units of the world a second: a little faster than to work.</summary>
    private const float WalkHomeSpeed = 0.6f;

    private Animator _animator = null!; // set in OnCreated
    private SceneObject? _speaker;
    private Routine? _walkingHome;

    /// <summary>"AcornChess", or "AcornChessQueen" once the white queen was bought.</summary>
    public required string Moment { get; init; }

    /// <summary>Whoever plays along; without one the small guests are among themselves.</summary>
    public Figure? Actor { get; init; }

    public static bool Exists(string moment) => TableFile.Read("moments").Any(r => r.Text("name") == moment);

    /// <summary>Everything that is drawn of a moment, from its object: for what is tapped.</summary>
    public static RectF BoundsOf(string moment)
    {
        var picture = SpriteOf(moment);
        var (pivot, size) = (picture.Pivot / picture.PixelsPerUnit, picture.Size / picture.PixelsPerUnit);
        return new RectF(new Vector2(-pivot.X, pivot.Y - size.Y), new Vector2(size.X - pivot.X, pivot.Y));
    }

    /// <summary>The same without the air around it.</summary>
    internal static RectF VisibleBoundsOf(string moment)
    {
        var picture = SpriteOf(moment);
        return new RectF(picture.Trimmed.Min / picture.PixelsPerUnit, picture.Trimmed.Max / picture.PixelsPerUnit);
    }

    internal static Sprite SpriteOf(string moment) => Sprites.Get(RowOf(moment).Text("drawing"));

    /// <summary>A dialogue tells what is seen meanwhile.</summary>
    /// <param name="clip">"SnowRabbits_Pink", for whichever moment it is called after.</param>
    internal static void PlayClip(string clip)
    {
        foreach (var picture in Scenes.FindAll<MomentView>().Where(p => clip.StartsWith(p.Moment + "_", StringComparison.Ordinal)))
            picture._animator.Play(clip);
    }

    /// <summary>Answers a tap with a little something.</summary>
    public void AnswerTap() => _animator.Play(TapClipOf(Moment));

    internal static string TapClipOf(string moment) => moment + "_Tap";

    /// <summary>Several may speak. There is room for one to come, whoever of the neighbours is named first.</summary>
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
        // The shadow comes last: the first part stands for the moment where a tap looks who is in front.
        foreach (var part in Sprites.Parts(drawing).OrderBy(static p => p.Name.EndsWith("/shadow", StringComparison.Ordinal)))
            body.Children.Add(Part(part, inTheSky));
        Glows.AddGlows(body, drawing);
        body.Components.Add(_animator = new Animator { Machine = Resources.Load<AnimationMachine>("Animations/Moments") });
        Owner.Children.Add(body);
        _animator.Play(Moment);
        if (Actor != null && row.Text("actorClip").Length > 0) TakePart(row, new SceneObject("Actor") { Components = { Actor } }, Actor);
    }

    /// <summary>Whoever taps what it belongs to is answered.</summary>
    protected override void OnStarted()
    {
        var (at, seen) = (Owner.Transform.WorldPosition, VisibleBoundsOf(Moment));
        if (RowOf(Moment).Text("inTheSky") != "TRUE") BackgroundRewardsController.MakeRoom(new RectF(at + seen.Min, at + seen.Max));
        if (Owner.GetAbove<NInteractionControllerBase>() is not { } tapped) return;
        tapped.onPointerDown += AnswerTap;
        tapped.OnAnswered += AnswerTap;
        if (tapped.activityController.data is NCharacterActivityData talk) tapped.onPointerDown += () => Run(Talk(talk));
    }

    /// <summary>While it is talked about it is seen above the words, and the neighbour who speaks has come.</summary>
    private IEnumerator<Wait> Talk(NCharacterActivityData talk)
    {
        yield return Wait.Seconds(0.1f); // a tap may begin nothing
        if (!GameStates.Is(GameState.Story)) yield break;
        _walkingHome?.Stop(); // it is wanted here again
        if (_speaker.Alive()) yield break;
        using var near = ZoomIn();
        if (near != null) yield return Wait.Seconds(ZoomFactor);
        using var view = Listen(CameraController.instance.OrNull(), c => c.LiftAboveWords(Owner.Transform.WorldPosition),
            static c => c.LiftAboveWords(null), whileEnabled: true);
        Invite(talk);
        yield return Wait.Until(static () => !GameStates.Is(GameState.Story));
    }

    /// <summary>From far away it would be a speck, and at the edge of the picture whoever speaks would stand outside. After the talk the
    /// player sees the village as before.</summary>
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

    /// <summary>How far it reaches out of the view, with whoever speaks there. Words that lie over its foot are another matter.</summary>
    private Vector2 OverflowOf(RectF view)
    {
        var (row, place, room) = (RowOf(Moment), Owner.Transform.WorldPosition, VisibleBoundsOf(Moment));
        var speaker = row.Text("actorClip").Length > 0 ? row.Float("actorX") : 0;
        var (left, right) = (MathF.Min(room.Min.X, speaker - HalfWidth), MathF.Max(room.Max.X, speaker + HalfWidth));
        return new Vector2(MathF.Max(0, place.X + right - view.Max.X) - MathF.Max(0, view.Min.X - place.X - left),
            MathF.Max(0, place.Y + room.Max.Y - view.Max.Y));
    }

    /// <summary>Its double stands here for the talk, and then walks back to where it is at home or at work.</summary>
    private void Invite(NCharacterActivityData talk)
    {
        var (row, village) = (RowOf(Moment), CharactersManager.Instance);
        if (village == null || ActorOf(talk) is not { } speaker || row.Text("actorClip").Length == 0) return;
        var looks = (_speaker = VisitorTemplate.ComposeDouble(speaker)).Get<CharacterAnimatorController>()!;
        TakePart(row, _speaker, looks.Figure);
        looks.ActivateAppearParticle(0, () => looks.Figure.Play(ClipOf(row)));
        _walkingHome = Run(WalkHome(looks, village.GetCharacterRequestByID(speaker.ID)?.AnimatorController));
    }

    /// <summary>A window that opens meanwhile hides the rest of the way.</summary>
    private IEnumerator<Wait> WalkHome(CharacterAnimatorController looks, CharacterAnimatorController? self)
    {
        using var visit = Listen(() => self?.IsReplacedByDouble = true, () =>
        {
            if (self.Alive())
            {
                self.IsReplacedByDouble = false;
                if (Vector2.Distance(self.Owner.Transform.WorldPosition,
                    looks.Owner.Transform.WorldPosition) > JumpDistance) self.ShowCloud();
            }
            looks.Owner.Destroy();
        }, whileEnabled: true);
        yield return Wait.Until(static () => !GameStates.Is(GameState.Story));
        looks.PlayWalkingAnimation(false);
        var place = looks.Owner.Transform;
        Queue<Vector2> way = [];
        for (Vector2? goal = null; self.Alive() && GameStates.Current == GameState.Free;)
        {
            var (here, there, step) = (place.WorldPosition, GoalOf(self), WalkHomeSpeed * looks.Figure.Pace * Time.Delta);
            if (goal is not { } known || Vector2.Distance(known, there) > RepathDistance)
                (goal, way) = (there, new Queue<Vector2>(SnuvelPathfinding.Instance?.FindStreets(here, there) ?? []));
            while (way.TryPeek(out var reached) && Vector2.Distance(here, reached) <= step) way.Dequeue();
            var rest = (way.TryPeek(out var corner) ? corner : self.Owner.Transform.WorldPosition) - here;
            if (rest.Length() <= step) break;
            if (MathF.Abs(rest.X) > step) looks.Figure.LooksLeft = rest.X < 0;
            place.WorldPosition += Vector2.Normalize(rest) * step;
            place.Depth = place.Position.Y;
            yield return Wait.Frame;
        }
    }

    /// <summary>Where it is, or will soon be at work.</summary>
    private static Vector2 GoalOf(CharacterAnimatorController self) =>
        self.Owner.Get<CharacterRequest>() is { State: CharacterState.GoingToRequest, CurrentBuildingForRequest: { } goal }
            ? goal.BuildingObject.Owner.Transform.WorldPosition - new Vector2(0, IsoGrid.CellHeight) : self.Owner.Transform.WorldPosition;

    private void TakePart(TableRow row, SceneObject actor, Figure figure)
    {
        var at = new Vector2(row.Float("actorX"), row.Float("actorY"));
        (actor.Transform.Position, actor.Transform.Depth) = (at, at.Y);
        Owner.Children.Add(actor);
        figure.LooksLeft = row.Text("actorLooksLeft") == "TRUE";
        figure.Play(ClipOf(row));
    }

    /// <summary>What the neighbour does there.</summary>
    internal static string ClipOf(TableRow row) => "char_action_" + row.Text("actorClip");

    private static TableRow RowOf(string moment) => TableFile.Read("moments").FirstOrDefault(r => r.Text("name") == moment)
        ?? throw new KeyNotFoundException($"moments.csv has no line for \"{moment}\".");

    /// <summary>A part of the drawing, which turns around its joint; clips move "part/Turn" from there.</summary>
    private static SceneObject Part(Sprite picture, bool inTheSky)
    {
        var name = picture.Name[(picture.Name.IndexOf('/') + 1)..];
        var toJoint = picture.ToLocal(picture.Joints.GetValueOrDefault(name, picture.Pivot));
        var sprite = new SpriteRenderer { Sprite = picture, Lit = !name.StartsWith("light-", StringComparison.Ordinal) };
        if (name == "shadow") sprite.SortingLayer = SceneryLayers.Shadows;
        else if (inTheSky) sprite.SortingLayer = SceneryLayers.Overhead;
        var shown = new SceneObject("Sprite") { Position = -toJoint, Components = { sprite } };
        return new SceneObject(name) { Position = toJoint, Children = { new SceneObject("Turn") { Children = { shown } } } };
    }
}
