namespace Fernhallow;

/// <summary>Builds the scene object of a neighbour: its figure, its behaviour, the area for taps and the icons over its head.</summary>
internal static class VisitorTemplate
{
    internal static SceneObject Compose(CharactersData data)
    {
        var animator = Body(data,
            new CharacterMaterialController(), new CharacterEmotionActivator(), new CharacterPlayAudioAnimation(), new Footsteps(),
            new Pastimes());
        var reach = ReachOf(data);
        var area = new TapArea { Rect = reach, Enabled = false };
        // A second tap area, which is used while the neighbour has no wish. A tap there makes the neighbour greet.
        animator.VisualObject.With(new TapArea { Rect = reach }, new GreetOnTap { Neighbour = animator, Sound = "Hello_SFX_Gameplay" });
        animator.VisualObject.Transform.Depth = 0.0001f;
        return new SceneObject(data.ID)
        {
            Components =
            {
                new CharacterRequest { AnimatorController = animator, _CharacterCollider = area }, animator, area,
                new CharacterRequestIcon(), new CharacterHeartIcon(), new CharacterTutorialRequest(),
                new DebounceGroup(), // if the wish changes while the player is petting the neighbour, the next quick taps still count
            },
            Children = { animator.VisualObject, animator.AppearParticle.Owner },
        };
    }

    /// <summary>
    /// Builds a copy of a neighbour for another place, with the neighbour's current clothes. The copy does nothing by itself. It greets
    /// when the player taps it and no other object is at that position.
    /// </summary>
    internal static SceneObject ComposeDouble(CharactersData data)
    {
        var animator = Body(data, new NeighbourLikeness(data.ID));
        animator.VisualObject.With(
            new TapArea { Rect = ReachOf(data), IsBackground = true },
            new GreetOnTap { Neighbour = animator, Sound = "Hello_SFX_Gameplay" });
        return new SceneObject(data.ID) { Components = { animator }, Children = { animator.VisualObject, animator.AppearParticle.Owner } };
    }

    private static RectF ReachOf(CharactersData data) => new(new Vector2(-0.24f, -0.04f) * data.Size, new Vector2(0.24f, 0.7f) * data.Size);

    /// <summary>Builds the visible figure, and the small cloud that is shown when the figure appears.</summary>
    private static CharacterAnimatorController Body(CharactersData data, params Component[] more)
    {
        var figure = FigureOf(data, data.Size, data.Pace, FigureClips.Idle);
        var looks = new SceneObject("Visual") { Components = { figure, new CharacterClothesController() } };
        foreach (var part in more) looks.Components.Add(part);
        var cloud = new ParticleEmitter
        {
            Sprite = Sprites.Get("fx-puff"),
            SortingLayer = SceneryLayers.Overhead,
            Light = Lights.Lamps,
            Rate = 0,
            BurstCount = 7,
            SpawnRadius = new Vector2(0.22f, 0.3f),
            Speed = (0.15f, 0.45f),
            Lifetime = (0.35f, 0.7f),
            Width = (0.14f, 0.26f),
            EndScale = 1.3f,
        };
        _ = new SceneObject("Appear particle") { Position = new Vector2(0, 0.25f), Components = { cloud } }.Hidden();
        return new CharacterAnimatorController
        {
            Animations = data.Animations, Figure = figure, VisualObject = looks, AppearParticle = cloud,
        };
    }

    /// <summary>
    /// Builds the figure with its own skin colour and clothes. Portraits use the default size, so that small neighbours aren't smaller in
    /// dialogues.
    /// </summary>
    internal static Figure FigureOf(CharactersData data, float size = 1, float pace = 1, string firstClip = FigureClips.Stand)
    {
        var figure = new Figure { Drawing = data.Figure, Outfit = data.Outfit, Size = size, Pace = pace, FirstClip = firstClip };
        if (data.Skin is { } skin) figure.Palette["skin"] = skin;
        return figure;
    }
}
