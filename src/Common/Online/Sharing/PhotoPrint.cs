namespace Fernhallow;

/// <summary>Shows a picture as a print on paper, slightly tilted and with tape at its corners.</summary>
public sealed class PhotoPrint : Component
{
    private const float Border = 26;
    private const float BottomBorder = 84;

    public required RenderTextureImage Photo { get; init; }
    public required Label Caption { get; init; }

    /// <summary>Space for the paper with the picture.</summary>
    public required Vector2 MaxSize { get; init; }

    internal static SceneObject Compose(Vector2 maxSize, RectLayout rect)
    {
        var photo = new RenderTextureImage { TakesTouches = false };
        var caption = Ui.Text("", RectLayout.Row(0, BottomBorder - 24, 20, 40, 40), 34, FontWeight.ExtraBold);
        return new SceneObject("Print")
        {
            Rect = rect,
            Components =
            {
                new Image { Sprite = Sprites.Get("photo-print"), TakesTouches = false },
                new PhotoPrint { Photo = photo, Caption = caption.Label(), MaxSize = maxSize },
            },
            Children =
            {
                new SceneObject("Photo") { Rect = RectLayout.Fill(Border, Border, Border, BottomBorder), Components = { photo } },
                caption,
                Tape(0).Turned(38),
                Tape(1).Turned(-38),
            },
        }.Turned(-2.5f);
    }

    /// <summary>Builds a piece of tape. Its centre is on an upper corner of the paper.</summary>
    /// <param name="side">0 for the left corner, 1 for the right one.</param>
    private static SceneObject Tape(int side)
    {
        var corner = new Vector2(side, 1);
        var place = new RectLayout(corner, corner, RectLayout.Middle, new Vector2(14 - 28 * side, -14), new Vector2(150, 75));
        return Ui.Image("photo-tape", place);
    }

    /// <summary>Shows a picture. The size of the paper changes to fit it.</summary>
    public void Show(Texture picture)
    {
        var frame = new Vector2(2 * Border, Border + BottomBorder);
        var space = MaxSize - frame;
        var scale = MathF.Min(space.X / picture.Width, space.Y / picture.Height);
        Photo.Texture = picture;
        Owner.Rect = Owner.Rect with { Size = new Vector2(picture.Width, picture.Height) * scale + frame };
    }
}
