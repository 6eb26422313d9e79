/*
 * Checks how a grid window shows more pages of items than it has page objects. Two linked pages
 * with three slots each stand side by side; when one leaves the view, it returns on the other side
 * and draws the items that follow there. The window has seven items, A to G, so page 0 is ABC,
 * page 1 is DEF and page 2 is G--. The tests move the content or use the arrows, and read the
 * letters back through Page.ToString.
 */
namespace Fernhallow.Tests;

public sealed class ItemLogTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly SceneObject _content = new("content") { Rect = RectLayout.Center(0, 0) };
    private readonly SceneObject _token = new("token") { Rect = RectLayout.Center(10, 10) };
    private readonly Button _arrow = new();
    private readonly LetterWindow _window;
    private readonly Page _first = NewPage(0);
    private readonly Page _second = NewPage(1000);

    public ItemLogTests()
    {
        (_first.LinkedPage, _second.LinkedPage) = (_second, _first);
        _content.Children.Add(_first.Owner);
        _content.Children.Add(_second.Owner);
        _window = new LetterWindow
        {
            pages = { _first, _second }, PageCircles = { new SceneObject("0"), new SceneObject("1") }, PageIndexToken = _token,
            rightArrow = _arrow,
        };
        _game.Spawn(new SceneObject("window")
        {
            Components = { new Canvas(), _window },
            Children = { new SceneObject("arrow") { Rect = RectLayout.Center(10, 10), Components = { _arrow } },
                new SceneObject("middle") { Rect = RectLayout.Center(0, 0), Children = { _content } } },
        });
        // The page number has to be set before DrawItems, as it selects the first item: with three
        // slots, page 1 begins at item 3, which is D.
        _second.CurrentPage = 1;
        _first.DrawItems();
        _second.DrawItems();
        _game.Run(0.1f);
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_page_that_leaves_the_view_returns_on_the_other_side_with_new_items()
    {
        Assert.Equal("ABC DEF", _first + " " + _second);
        Assert.Equal("0", _token.Parent?.Name);
        var log = new List<string>();
        // The pages are 1000 apart, so -1000 centres the second one. At -1100 the first has left
        // the view and returns behind it as page 2; at -2100 the second returns as page 0. Moving
        // back to -2000 makes page 2 the main page again.
        foreach (var x in (float[])[-700, -1000, -1100, -2000, -2100, -3000, -2900, -2000])
        {
            _content.Transform.Position = new Vector2(x, 0);
            _game.Run(0.1f);
            log.Add($"{_window.mainPage}:{_first} {_second}");
        }
        Assert.Equal(["0:ABC DEF", "1:ABC DEF", "1:G-- DEF", "2:G-- DEF", "2:G-- ABC", "0:G-- ABC", "0:G-- ABC", "2:G-- ABC"], log);
        // the token that marks the current page is hidden on the third page, because there are only two circles for it
        Assert.False(_token.Active);
    }

    [Fact]
    public void The_right_arrow_leads_from_the_last_page_to_the_first()
    {
        var log = "";
        for (var i = 0; i < 3; i++)
        {
            _arrow.Click();
            log += _first + " ";
        }
        Assert.Equal("DEF G-- ABC ", log);
        _window.OnLeftArrow();
        Assert.Equal("G--", _first.ToString());
    }

    private static Page NewPage(float x)
    {
        var page = new Page();
        page.SlotsParent = new SceneObject("page") { Rect = RectLayout.Center(900, 400, x, 0), Components = { page } };
        for (var i = 0; i < 3; i++) page.SlotsParent.Children.Add(new SceneObject("slot") { Components = { new Slot() } });
        return page;
    }

    private sealed class Slot : ItemLogCore
    {
        public char Shown { get; private set; }

        /// <summary>
        /// On page 2 the startIndex is 6, so slot 0 shows G. Slots 1 and 2 would be past the last
        /// item and are disabled instead.
        /// </summary>
        public override void Configure(int i, int startIndex) => Shown = "ABCDEFG"[startIndex + i];

        public override void DisableSlot() => Shown = '-';
    }

    private sealed class Page : ItemLogPageCore<LetterWindow, Slot>
    {
        public override string ToString() => string.Concat(slots.Select(s => s.Shown));
    }

    private sealed class LetterWindow : ItemLogGridWindow<Page, Slot, LetterWindow>
    {
        public override int TotalOrderedItems() => 7;
    }
}
