/*
 * Keeps a row of round buttons matched to the pages of a carousel. Reset adds or destroys points
 * until the count fits and then lays them out, and SetSelected moves the highlight. A press only
 * calls the select callback; the highlight stays where it is until SetSelected is called with the
 * new page.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// One point for each page of a carousel. A press on one leads there.
public sealed class CarouselPoints : Component
{
    public Func<CarouselButton> pointPrefab = CarouselButton.Create;

    /// Between two points, as a share of the row.
    const float space = 0.05f;

    readonly List<CarouselButton> pointList = [];
    int currentId;

    public void Reset(int count, Action<int> select)
    {
        // With an unchanged count nothing is rebuilt, so select reaches only points that are made
        // in this call.
        if (count == pointList.Count)
            return;
        for (; pointList.Count > count; pointList.RemoveAt(pointList.Count - 1))
            pointList[^1].owner.DestroyNow();
        while (pointList.Count < count)
        {
            var point = pointPrefab();
            owner.Add(point.owner);
            // The list's length before adding is the new point's index, and a point made at
            // currentId starts highlighted.
            point.Init(pointList.Count, pointList.Count == currentId, select);
            pointList.Add(point);
        }
        if (count > 0)
            ComputePlacement(count);
    }

    /// Centres the points. They stay round and within the height of the row.
    void ComputePlacement(int count)
    {
        // An area without size would divide by zero, so it counts as square.
        var aspect = owner.rect!.Size is { X: > 0, Y: > 0 } room ? room.X / room.Y : 1;
        // The second limit is the width at which a point is as tall as the row. Three points in a
        // row of 300 by 30 have aspect 10 and width min(0.3, 0.1) = 0.1, so left is 0.3, bottom is
        // 0 and each point measures 30 by 30.
        var width = Math.Min((1 - space * (count - 1)) / count, 1 / aspect);
        var left = 0.5f - (space * (count - 1) + width * count) / 2;
        var bottom = 0.5f - aspect * width / 2;
        foreach (var (i, point) in pointList.Index())
        {
            var x = left + i * (space + width);
            point.owner.rect!.Place(new Vector2(x, bottom), new Vector2(x + width, 1 - bottom));
        }
    }

    public void SetSelected(int id)
    {
        if (id < 0 || id >= pointList.Count)
            return;
        // currentId may lie beyond the list after Reset has removed points. Deselecting first also
        // keeps the point lit when the same id is chosen again.
        pointList.ElementAtOrDefault(currentId)?.SetSelected(false);
        pointList[id].SetSelected(true);
        currentId = id;
    }

    public static SceneObject Create(RectTransform rect, out CarouselPoints points) => new("Points", rect, points = new());
}

public sealed class CarouselButton : Button
{
    static readonly Color selectedColor = Skin.Honey;
    static readonly Color unselectedColor = Skin.Cream.WithAlpha(0.7f);

    readonly Image face = new RoundImage { raycastTarget = false };

    int id = -1;
    bool selected;
    Action<int>? onSelected;

    /// <summary>
    /// Call it once for each button, since every call adds another click handler.
    /// </summary>
    public void Init(int id, bool selected, Action<int> callback)
    {
        (this.id, onSelected) = (id, callback);
        SetSelected(selected);
        onClick.Add(() =>
        {
            if (!this.selected)
                onSelected?.Invoke(this.id);
        });
    }

    public void SetSelected(bool value)
    {
        selected = value;
        face.color = value ? selectedColor : unselectedColor;
        face.owner.localScale = new(value ? 1.3f : 1);
    }

    public static CarouselButton Create()
    {
        var point = new CarouselButton();
        // The clear image takes the presses, with a margin around it, so scaling the face does not
        // change the area that can be pressed.
        return new SceneObject("Point", new RectTransform(), new Image { color = Color.Clear, touchMargin = 12 })
        {
            new SceneObject("Face", RectTransform.Fill(), point.face),
        }.Add(point);
    }
}
