/*
 * Checks how JSON files become data assets: values are converted, references by path lead to
 * shared instances, and mistakes are reported with file and line while the asset counts as
 * missing. Each test writes files into a temporary folder through Write, which also registers the
 * folder, and loads them through Resources. The nested asset types are found by their simple names
 * in "$type", because Write registers the assembly of the tests.
 */
namespace Fernhallow.Engine.Tests;

public sealed class JsonAssetsTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly string _folder = Directory.CreateTempSubdirectory("assets").FullName;

    private enum Taste
    {
        Sweet,
        Sour,
    }

    private sealed class Fruit : DataAsset
    {
        public Taste Taste { get; init; }
        public Color Color { get; init; }
        public Vector2 Size { get; init; }
        public Curve Ripening { get; init; } = Curve.Linear;
        public Fruit? Ancestor { get; init; }
        /// <summary>
        /// Has no setter, so a file that tries to set it must be reported.
        /// </summary>
        public bool IsRed => Color.R > 0.5f;
    }

    private sealed class Basket : DataAsset
    {
        public IReadOnlyList<Fruit> Fruits { get; init; } = [];
        public List<Slot> Slots { get; init; } = [];
    }

    /// <summary>
    /// Not an asset, so its objects are written in place within the basket and not as a path. Count
    /// is a field, which has to be filled like a property.
    /// </summary>
    private sealed class Slot
    {
        public int Count = 1;
        public Fruit? Fruit { get; set; }
    }

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>
    /// Registers the folder again after each file, so a test can load right after its last call.
    /// The name may contain folders, which are created as needed.
    /// </summary>
    private void Write(string name, string text)
    {
        var file = Path.Combine(_folder, name + ".json");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
        JsonAssets.Register(_folder, [typeof(JsonAssetsTests).Assembly]);
    }

    [Fact]
    public void Assets_are_loaded_with_their_values_and_share_the_assets_they_refer_to()
    {
        Write("Fruits/Apple",
            """{ "$type": "Fruit", "Taste": "Sour", "Color": "#FF0000", "Size": [1, 2.5], "Ripening": [[0, 0], [2, 4, 1, 1]] }""");
        // A byte order mark, a comment and a trailing comma must all be accepted.
        Write("Fruits/Pear", "\uFEFF" + """
            {
              "$type": "Fruit", // a comment
              "Ancestor": "Fruits/Apple",
            }
            """);
        Write("Basket",
            """{ "$type": "Basket", "Fruits": ["Fruits/Pear", "Fruits/Apple"], "Slots": [{ "Fruit": "Fruits/Apple" }, { "Count": 3 }] }""");
        var apple = Resources.Load<Fruit>("Fruits/Apple")!;
        // The last value is the curve at 2, where the second key [2, 4, 1, 1] sets it to 4.
        Assert.Equal(("Apple", Taste.Sour, new Color(1, 0, 0), new Vector2(1, 2.5f), 4f),
            (apple.Name, apple.Taste, apple.Color, apple.Size, apple.Ripening.Evaluate(2)));
        var basket = Resources.Load<Basket>("Basket")!;
        Assert.Same(apple, basket.Fruits[1]);
        Assert.Same(apple, basket.Fruits[0].Ancestor);
        Assert.Same(apple, basket.Slots[0].Fruit);
        Assert.Equal(3, basket.Slots[1].Count);
        // Asking by the base type gives the same instance, while asking by an unrelated type gives
        // null and not an exception.
        Assert.Same(apple, Resources.Load<DataAsset>("Fruits/Apple"));
        Assert.Null(Resources.Load<Basket>("Fruits/Apple"));
        Assert.Equal(["Apple", "Pear"], Resources.LoadAll<Fruit>("Fruits").Select(f => f.Name));
    }

    [Theory]
    [InlineData(2, "\"Tast\": 1")]
    [InlineData(2, "\"IsRed\": true")]
    [InlineData(2, "\"Taste\": \"Bitter\"")]
    [InlineData(3, "\n\"Size\": [1]")]
    [InlineData(3, "\n\"Color\": \"red\"")]
    [InlineData(4, "\"Taste\": \"Sour\",\n\n\"Ancestor\": \"Fruits/Banana\"")]
    [InlineData(2, "\"Taste\": }")]
    public void An_error_is_reported_with_its_line_and_the_asset_counts_as_missing(int line, string members)
    {
        Write("Broken", $"{{ \"$type\": \"Fruit\",\n{members}\n}}");
        var location = $"Broken.json({line}): ";
        _game.Expect(location);
        Assert.Null(Resources.Load<Fruit>("Broken"));
        Assert.Contains(_game.Lines, l => l.Text.Contains(location, StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("""{ "$type": "Vegetable" }""")]
    [InlineData("""{ "Taste": "Sour" }""")]
    [InlineData("""{ "$type": "Fruit", "Ancestor": "Broken" }""")]
    [InlineData("")]
    public void An_unknown_type_or_a_reference_of_an_asset_to_itself_is_reported(string text)
    {
        Write("Broken", text);
        _game.Expect("Broken.json(1): ");
        Assert.Null(Resources.Load<DataAsset>("Broken"));
        Assert.Contains(_game.Lines, l => l.Text.Contains("Broken.json(1): ", StringComparison.Ordinal));
    }

    /// <summary>
    /// Has no constructor without parameters. Even a JSON member named like the parameter must not
    /// make it loadable.
    /// </summary>
    private sealed class Riddle(int answer) : DataAsset
    {
        public int Doubled { get; } = answer * 2;
    }

    [Fact]
    public void A_type_whose_constructor_needs_an_argument_is_reported()
    {
        Write("Riddle", """{ "$type": "Riddle", "answer": 21 }""");
        _game.Expect("Riddle.json(1)");
        Assert.Null(Resources.Load<Riddle>("Riddle"));
    }
}
