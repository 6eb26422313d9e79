namespace Fernhallow;

/// <summary>Icons over a neighbour's head: its wish, the heart that fills when it is petted, and an ad.</summary>
internal sealed class VisitorIcons
{
    /// <summary>Height above the feet in world units, for a figure of size 1.</summary>
    private const float Height = 0.78f;
    private const float Scale = 0.72f;

    internal VisitorIcons(SceneObject neighbour, float size, Action tapped)
    {
        Request = Bubble("Request", "icon-request-build", tapped);
        Ad = Bubble("Film", "icon-video", tapped);
        Fill = Ui.Image("icon-heart", RectLayout.Center(64, 64, 0, 9));
        var empty = Ui.Image("icon-heart", RectLayout.Center(64, 64, 0, 9));
        empty.Get<Image>()!.Tint = Ui.DisabledTint;
        Fill.Get<Image>()!.FillDirection = FillDirection.Up;
        Hand = PointingHand.At(RectLayout.Center(70, 70, 46, -46), isLowPriority: true);
        Heart = Bubble("Heart", "", tapped).Holding(empty, Fill);
        StrokeAdvice = Advice("Pet_Advice");
        PhotoAdvice = Advice("Photo_Advice");
        Root = new SceneObject("Signs")
        {
            Rect = RectLayout.Center(10, 10, 0, Height * size),
            Components = { new Canvas { Mode = CanvasMode.World, SortingLayer = SceneryLayers.UI }, new Group(), new FadeWhilePlacing() },
            Children = { Request, Heart, Ad, Ui.Container("Hint", RectLayout.At(0.5f, 0, 96, 96), Hand), StrokeAdvice, PhotoAdvice },
        };
        Root.Transform.Scale = new Vector2(Scale / BuildingIcons.PixelsPerUnit);
        neighbour.Children.Add(Root);
    }

    internal SceneObject Root { get; }
    internal SceneObject Request { get; }
    internal SceneObject Heart { get; }
    internal SceneObject Fill { get; }
    internal SceneObject Ad { get; }
    internal SceneObject Hand { get; }

    /// <summary>Text that explains how to pet a neighbour, for players who have never done it.</summary>
    internal SceneObject StrokeAdvice { get; }

    /// <summary>Text that explains why the neighbour stands still: it waits for a photo.</summary>
    internal SceneObject PhotoAdvice { get; }

    /// <summary>
    /// Creates a text of two short lines directly above the bubble. There it covers little and clearly belongs to the neighbour.
    /// </summary>
    private static SceneObject Advice(string key) => Ui.StretchedImage("ui-counter", RectLayout.At(0.5f, 0, 270, 92, 0, 94)).Named("Advice")
        .Holding(Ui.Text(Ui.Key(key), RectLayout.Fill(16, 4, 16, 12), 26, FontWeight.Bold))
        .With(new LabelPlacement { IsFixed = true }, new Group(), new KeepOnScreen()).Hidden();

    private static SceneObject Bubble(string name, string icon, Action tapped)
    {
        var bubble = Ui.IconButton("icon-bubble", tapped, RectLayout.At(0.5f, 0, 96, 96)).Named(name);
        bubble.Button().CanExecute = static () => !CharacterRequest.IsBlockedByTutorial;
        if (icon.Length > 0) bubble.Children.Add(Ui.Image(icon, RectLayout.Center(60, 60, 0, 9)).Named("Icon"));
        return bubble.With(new LabelPlacement { IsFixed = true }).Hidden();
    }
}
