namespace Duskroll.Engine.Models;

internal sealed partial class SceneryKit
{
    private void MakeHouse()
    {
        var rise = _width * _random.Range(0.42f, 0.55f);
        At(0, 0.2f, 0).Paint(_stone).Box(_width + 0.16f, 0.4f, _length + 0.16f);
        MakeGabledBody(_width, _height, _length, rise);
        MakeRoof(new(0, _height, 0), _width, _length, rise, 0.45f);
        var windows = Math.Max(2, (int)(_length / 2.6f));
        for (var i = 0; i < windows; i++)
        {
            var z = (((i + 0.5f) / windows) - 0.5f) * _length * 0.92f;
            MakeWindow(new(_width / 2, _height * 0.56f, z), 90);
            MakeWindow(new(-_width / 2, _height * 0.56f, z), -90);
        }
        MakeWindow(new(-_width * 0.27f, _height * 0.56f, _length / 2), 0);
        MakeDoor(new(_width * 0.2f, 0.35f, _length / 2));
        MakeWindow(new(0, _height + (rise * 0.38f), _length / 2), 0);
        MakeWindow(new(0, _height * 0.56f, -_length / 2), 180);
        At(_width * 0.2f, _height + rise, -_length * 0.22f).Paint(new Color(0x7A5547)).Box(0.7f, 1.6f, 0.7f);
        StopAll();
        Solids.Add(new Block(new(0, _height + (rise / 2), 0), new(_width * 0.5f, rise, _length)));
    }

    private void MakeBarn()
    {
        var rise = _width * 0.4f;
        MakeGabledBody(_width, _height, _length, rise);
        MakeRoof(new(0, _height, 0), _width, _length, rise, 0.5f);
        _mesh.Paint(MeshBuilder.Scale(_paint, 0.82f));
        // Battens between the boards.
        for (var z = (-_length / 2) + 0.7f; z < _length / 2; z += 1.1f)
        {
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                At(side * ((_width / 2) + 0.02f), _height / 2, z).Box(0.06f, _height, 0.12f, 0);
        }
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            At(side * _width * 0.13f, _height * 0.42f, (_length / 2) + 0.03f).Paint(_darkWood).Box(
                _width * 0.25f, _height * 0.84f, 0.1f, 0.02f);
            _mesh.At(new(side * _width * 0.13f, _height * 0.42f, (_length / 2) + 0.1f), new(0, 0, side * 38)).Paint(_trim)
                .Box(0.14f, _height * 0.95f, 0.05f, 0);
        }
        StopAll();
        Solids.Add(new Block(new(0, _height + (rise / 2), 0), new(_width * 0.5f, rise, _length)));
    }

    private void MakeChurch()
    {
        var rise = _width * 0.62f;
        var nave = _length * 0.7f;
        var tower = _width * 0.52f;
        var top = _height * 2.1f;
        var back = -_length * 0.15f;
        _mesh.Place = Matrix4x4.Identity;
        MakeGabledBody(_width, _height, nave, rise, back);
        MakeRoof(new(0, _height, back), _width, nave, rise, 0.35f);
        var front = (_length / 2) - (tower / 2);
        At(0, top / 2, front).Paint(MeshBuilder.Scale(_paint, 0.96f)).Box(tower, top, tower, 0.06f);
        At(0, top * 0.72f, front).Paint(_stone).Box(tower + 0.2f, 0.22f, tower + 0.2f);
        At(0, top, front).Paint(_trim).Add(
            Solid.Loft(Solid.Rectangle(tower * 1.14f, tower * 1.14f), 0, Solid.Rectangle(0.12f, 0.12f), tower * 1.9f), 0.02f);
        for (var side = 0; side < 4; side++)
        {
            _mesh.At(
                Vector3.Transform(
                    new Vector3(0, 0, (tower / 2) + 0.02f), Maths.Euler(0, side * 90, 0)) + new Vector3(0, top * 0.86f, front),
                new(0, side * 90, 0))
                .Paint(_glass).Box(tower * 0.32f, top * 0.14f, 0.08f, 0.01f);
        }
        MakeDoor(new(0, 0.1f, _length / 2));
        for (var i = 0; i < 4; i++)
        {
            var z = back + ((((i + 0.5f) / 4) - 0.5f) * nave * 0.86f);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                At(side * ((_width / 2) + 0.01f), _height * 0.55f, z).Paint(_litGlass).Box(0.08f, _height * 0.42f, 0.62f, 0.01f);
                At(side * ((_width / 2) + 0.1f), _height * 0.4f, z + (nave / 8)).Paint(_stone).Box(0.36f, _height * 0.8f, 0.4f);
            }
        }
        Solids.Add(new Block(new(0, _height / 2, back), new(_width, _height, nave)));
        Solids.Add(new Block(new(0, top / 2, front), new(tower, top, tower)));
    }

    /// <summary>Walls with a broken upper edge, higher at the corners.</summary>
    private void MakeRuin()
    {
        foreach (var (from, to) in (ReadOnlySpan<(Vector2, Vector2)>)
            [(new(-1, -1), new(1, -1)), (new(1, -1), new(1, 1)), (new(1, 1), new(0.25f, 1)), (new(-1, 1), new(-1, -1))])
        {
            var (a, b) = (from * new Vector2(_width / 2, _length / 2), to * new Vector2(_width / 2, _length / 2));
            var pieces = Math.Max(2, (int)(Vector2.Distance(a, b) / 1.2f));
            for (var i = 0; i < pieces; i++)
            {
                var part = (i + 0.5f) / pieces;
                var at = Vector2.Lerp(a, b, part);
                var height = _height * Math.Clamp((MathF.Abs(part - 0.5f) * 1.3f) + _random.Range(0.15f, 0.5f), 0.25f, 1);
                var isAlongX = MathF.Abs(a.Y - b.Y) < 0.01f;
                var wide = (Vector2.Distance(a, b) / pieces) + 0.02f;
                var size = isAlongX ? new Vector3(wide, height, 0.4f) : new Vector3(0.4f, height, wide);
                At(at.X, height / 2, at.Y).Paint(MeshBuilder.Scale(_paint, _random.Range(0.9f, 1.05f))).Box(size.X, size.Y, size.Z, 0.05f);
                if (height > 1)
                    Solids.Add(new Block(new(at.X, height / 2, at.Y), size));
            }
        }
        for (var i = 0; i < 9; i++)
        {
            var size = _random.Range(0.3f, 0.8f);
            At(_random.Range(-0.4f, 0.4f) * _width, size * 0.2f, _random.Range(-0.4f, 0.4f) * _length)
                .Paint(MeshBuilder.Scale(_paint, 0.85f)).Blob(new(size, size * 0.7f, size), 0.25f, _random, coarse: true);
        }
        _mesh.At(new(-_width * 0.1f, _height * 0.36f, -_length * 0.1f), new(28, 20, 0)).Paint(_darkWood)
            .Box(0.22f, 0.22f, _length * 0.7f, 0.02f);
    }

    private void MakeGabledBody(float width, float height, float length, float rise, float z = 0)
    {
        var half = width / 2;
        // The gable's profile, extruded along the house.
        Vector2[] gable = [new(-half, 0), new(half, 0), new(half, height), new(0, height + rise), new(-half, height)];
        _mesh.At(new(0, 0, z), new(0, 90, 0)).Paint(_paint).Add(Solid.Extrude(gable, length), 0.05f);
    }

    private void MakeRoof(Vector3 foot, float width, float length, float rise, float eaves)
    {
        var slope = MathF.Atan2(rise, width / 2);
        var plate = (width / 2 / MathF.Cos(slope)) + eaves;
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var middle = (plate / 2) - eaves;
            var place = foot + new Vector3(side * ((width / 2) - (MathF.Cos(slope) * middle)), (MathF.Sin(slope) * middle) + 0.1f, 0);
            var (size, angles) = (new Vector3(plate, 0.16f, length + (2 * eaves)), new Vector3(0, 0, -side * slope * Maths.ToDegrees));
            _mesh.At(place, angles).Paint(side < 0 ? _trim : MeshBuilder.Scale(_trim, 0.97f)).Box(size.X, size.Y, size.Z, 0.03f);
            Roofs.Add((new(place, size), angles));
            // Rows of tiles.
            _mesh.Paint(MeshBuilder.Scale(_trim, 0.86f));
            for (var row = 1; row < 4; row++)
            {
                var up = (row / 4f * plate) - eaves;
                var at = foot + new Vector3(
                    side * ((width / 2) - (MathF.Cos(slope) * up) + (MathF.Sin(slope) * 0.1f)),
                    (MathF.Sin(slope) * up) + 0.1f + (MathF.Cos(slope) * 0.1f), 0);
                _mesh.At(at, angles).Box(0.07f, 0.05f, size.Z, 0);
            }
        }
        At(foot.X, foot.Y + rise + 0.16f, foot.Z).Paint(MeshBuilder.Scale(_trim, 0.8f)).Box(
            0.34f, 0.16f, length + (2 * eaves) + 0.04f, 0.04f);
    }

    private void MakeWindow(Vector3 place, float turn)
    {
        var outwards = Vector3.Transform(Vector3.UnitZ, Maths.Euler(0, turn, 0));
        var lit = _random.Value < 0.3f;
        _mesh.At(place + (outwards * 0.02f), new(0, turn, 0)).Paint(_darkWood).Box(1.04f, 1.24f, 0.08f, 0.015f);
        _mesh.At(place + (outwards * 0.05f), new(0, turn, 0)).Paint(lit ? _litGlass : _glass).Box(0.82f, 1.02f, 0.08f, 0);
        if (_mesh.Tolerance == 0)
        {
            _mesh.At(place + (outwards * 0.08f), new(0, turn, 0)).Paint(_darkWood).Box(0.07f, 1.02f, 0.08f, 0);
            _mesh.At(place + (outwards * 0.08f) + new Vector3(0, 0.12f, 0), new(0, turn, 0)).Box(0.82f, 0.07f, 0.08f, 0);
        }
        _mesh.At(place + (outwards * 0.12f) - new Vector3(0, 0.66f, 0), new(0, turn, 0)).Paint(_stone).Box(1.2f, 0.1f, 0.26f, 0.015f);
    }

    private void MakeDoor(Vector3 foot)
    {
        At(foot.X, foot.Y + 1.05f, foot.Z + 0.02f).Paint(_darkWood).Box(1.3f, 2.2f, 0.1f, 0.02f);
        At(foot.X, foot.Y + 1, foot.Z + 0.06f).Paint(MeshBuilder.Scale(_trim, 0.8f)).Box(1.04f, 2, 0.08f, 0.015f);
        At(foot.X, foot.Y - 0.1f, foot.Z + 0.35f).Paint(_stone).Box(1.7f, 0.24f, 0.8f);
    }
}
